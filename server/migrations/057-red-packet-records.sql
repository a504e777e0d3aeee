-- Each role looks up what it has given and received.
create index redPacketsOfGiver on redPackets (userRoleId, createdAt);
create index redPacketClaimsOfRole on redPacketClaims (userRoleId, createdAt);
