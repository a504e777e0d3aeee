// Controls listen to fingers; on a computer the mouse plays one.
if (!('ontouchstart' in window)) void import('@vant/touch-emulator')
