-- They were made of keys that rows no longer have, or had not yet: whoever asks again gets the answer all the same.
update requestsOnce set digest = '';
