namespace Client;

/// <summary>Which skins the player still lacks, to buy or to rent; the lists are none without a record.</summary>
public static class SkinOffers
{
    const string kShownFirst = "epic";

    static VLPlayerGame? Record => VLSDKManager.CurrentPlayerGame;

    extension(GameManager game)
    {
        public bool IsAllSkinsOwned() => Lacking(Store.GetCustomizeStoreItems(StoreItemType.Skin)) is null or [];
        public bool IsPaidSkinsOwned() => game.GetPaidSkinsToBuy() is null or [];

        public List<StoreItem>? GetPaidSkinsToBuy() =>
            Lacking(Store.GetCustomizeStorePaidItems(StoreItemType.Skin).OrderBy(skin => skin.Rarity != kShownFirst));
        public List<StoreItem>? GetSkinsToRent() => game.GetRentalItems(StoreItemType.Skin);

        public List<StoreItem>? GetRentalItems(string itemType) => Lacking(Store.AllItemsSupported
            .Where(item => item.ItemType == itemType && RentalManager.Instance.CanRent(item.Id)
                && Array.Exists(game.GameObjectData.CustomizationData.Skins, skin => skin.Id == item.Id))
            .OrderBy(_ => App.Random.Next()));
    }

    static List<StoreItem>? Lacking(IEnumerable<StoreItem> items) => Record is { } record ? [.. items.Where(item => !record.IsItemOwned(item.Id))] : null;
}
