using Api;
using Protocol.Rooms;
using EquippedItem = Api.EquippedItem;

namespace Client;

/// <summary>Tells what the player owns, wears and has unlocked.</summary>
public static class PlayerRecord
{
    static VLPlayerGame? Record => VLSDKManager.CurrentPlayerGame;

    extension(GameManager game)
    {
        public IPlayerItemInventory? PlayerItemInventory => Record;

        /// <summary>Data from the backend that the client doesn't read, but only passes on to the game server.</summary>
        public string GetPlayerGameCustomData() => Record?.Data ?? "";

        public bool IsItemOwned(string itemId) => Record?.IsItemOwned(itemId) ?? false;
        public bool IsItemUnlocked(string itemId) => Record?.IsItemUnlocked(itemId) ?? false;

        public bool IsFeatureUnlockedAtIQ(string itemId, int points) =>
            game.IsItemUnlocked(itemId) && (game.configData?.GetUnlockIQPointsForItem(itemId) ?? 0) <= points;
        public bool IsFeatureUnlockedAtXP(string itemId, int points) =>
            game.IsItemUnlocked(itemId) && (game.configData?.GetUnlockXPPointsForItem(itemId) ?? 0) <= points;
        public bool IsFeatureUnlockedAtCurrentIQ(string itemId) => game.IsFeatureUnlockedAtIQ(itemId, game.GameData.ProfileStats.GetIQPoints());
        public bool IsFeatureUnlockedAtCurrentXP(string itemId) => game.IsFeatureUnlockedAtXP(itemId, game.GameData.ProfileStats.GetXPPoints());

        /// <summary>Despite its name, whether the mode is unlocked and needs no experience.</summary>
        public bool ShouldShowTutorialForMode(GameMode mode, bool isPublic) =>
            game.configData?.featureData.GetFeatureDataForMode(mode, isPublic) is { } feature && game.IsFeatureUnlockedAtXP(feature.id, points: 0);

        public bool CanPurchaseWithAds(string itemId) => game.GetAdCurrencyDetails(itemId) != null;

        /// <summary>The price in video ads of an item that the player doesn't own yet; null if ads don't pay for it.</summary>
        public GameElementCurrency? GetAdCurrencyDetails(string itemId) =>
            Record?.IsItemOwned(itemId) == false ? GameElementManager.GetGameElementById(itemId)?.GetAdCurrencyDetail() : null;

        /// <summary>The mod that is applied to an item, such as a booster; null if there is none.</summary>
        public ModItem? GetAppliedRewardMode(string itemId)
        {
            if (game.HeroManager?.ItemInventory is not { } items || !items.IsItemOwned(itemId)) return null;
            return items.GetModsAppliedTo(itemId)?.FirstOrDefault();
        }

        public List<string> GetItemsOwned() => game.GameData.MyOwnedItems;

        public List<EquippedItem> GetEquippedItems() =>
            [.. (game.GetMyProfile().Avatar?.ToEquippedItems() ?? []).Where(worn => worn.Value.Length > 0)
                .Select(worn => new EquippedItem { Slot = worn.Key, ItemId = worn.Value })];

        /// <summary>Creates a substitute for the player's record, with the saved items but without experience or currencies. Not in use.</summary>
        public Dictionary<string, object?> GetCachedPlayerGameDetails()
        {
            var details = new Dictionary<string, object?>
            {
                ["stats"] = new Dictionary<string, object?> { [VLPlayerGame.XPKey] = 0 },
                ["wallet"] = new Dictionary<string, int> { [VLPlayerGame.GoldKey] = 0, [VLPlayerGame.GemKey] = 0 },
            };
            if (game.GetItemsOwned() is { Count: > 0 } owned) details["owned"] = owned;
            if (game.GetEquippedItems() is { Count: > 0 } worn) details["equipped"] = worn;
            return details;
        }

        /// <summary>Copies some of the player's statistics into the profile, which is sent to the room server. The server doesn't read them.</summary>
        public void CopyStatsToProfile()
        {
            foreach (string key in Profile.statKeys) game.GetMyProfile().stats[key] = game.GameData.ProfileStats.GetStatAsInt(key);
        }
    }
}
