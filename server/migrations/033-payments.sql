create table orders (
  id text primary key,
  userId text not null references accounts (id) on delete cascade,
  tierId text not null,
  createdAt integer not null,
  paidAt integer
);

-- What the stand-in of Apple's store sold. A receipt pays for one order.
create table appleReceipts (
  receipt text primary key,
  productId text not null,
  orderId text references orders (id)
);
