namespace Client;

/// <summary>A shop shelf with its packs.</summary>
public sealed record ShopInfoData(string Tab, string ItemId, List<StoreTileDetail> ItemList) : ItemInfoData(StallKind.Shelf, Tab, ItemId);

/// <summary>Kinds of stalls in the shop. Each has a building of its own.</summary>
public enum StallKind { PassBooth, WideStall, Stall, Cart, CrateStand, Shelf, Creator }
