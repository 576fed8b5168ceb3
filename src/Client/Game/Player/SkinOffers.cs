namespace Client;

/// <summary>Finds skins that the player doesn't own, to buy or to rent. All lists are null while the player's data isn't loaded.</summary>
public static class SkinOffers
{
    const string kFirstRarity = "epic";

    static VLPlayerGame? Record => VLSDKManager.CurrentPlayerGame;

    extension(GameManager game)
    {
        public bool IsAllSkinsOwned() => NotOwned(Store.GetCustomizeStoreItems(StoreItemType.Skin)) is null or [];
        public bool IsPaidSkinsOwned() => game.GetPaidSkinsToBuy() is null or [];

        public List<StoreItem>? GetPaidSkinsToBuy() =>
            NotOwned(Store.GetCustomizeStorePaidItems(StoreItemType.Skin).OrderByDescending(skin => skin.Rarity == kFirstRarity));
        public List<StoreItem>? GetSkinsToRent() => game.GetRentalItems(StoreItemType.Skin);

        /// <summary>The skins of this type that the player can rent, in random order.</summary>
        public List<StoreItem>? GetRentalItems(string itemType)
        {
            return NotOwned(Store.AllItemsSupported.Where(IsForRent).OrderBy(_ => App.Random.Next()));

            bool IsForRent(StoreItem item)
            {
                if (item.ItemType != itemType || !RentalManager.Instance.CanRent(item.Id)) return false;
                return Array.Exists(game.GameObjectData.CustomizationData.Skins, skin => skin.Id == item.Id);
            }
        }
    }

    static List<StoreItem>? NotOwned(IEnumerable<StoreItem> items) => Record is { } record ? [.. items.Where(item => !record.IsItemOwned(item.Id))] : null;
}
