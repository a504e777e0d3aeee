-- Where the operators send what an account has won: one each.
create table addresses (
  id text primary key,
  userId text not null unique references accounts (id) on delete cascade,
  name text not null,
  phone text not null,
  birthday text not null,
  province text not null,
  city text not null,
  district text not null,
  provinceCode text not null,
  cityCode text not null,
  districtCode text not null,
  detailAddress text not null
);
