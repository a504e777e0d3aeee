-- When a role met another one last: whom it met longest ago comes first.
create index randomMatchesOfPair on randomMatches (userRoleId, matchedRoleId, matchedAt);
