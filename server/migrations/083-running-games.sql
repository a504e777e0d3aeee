create index runningGames on games (createdAt) where status = 5;
