/*
 * Answers ownership and unlock questions from the current player's record, and compares point
 * thresholds from the game's configuration. The feature checks build on each other and end in
 * IsFeatureUnlockedAtIQ.
 */
using Protocol.Rooms;

namespace Client;

/// <summary>What the player owns and has reached; without a record everything is answered with no.</summary>
public static class PlayerRecord
{
    static VLPlayerGame? Record => VLSDKManager.CurrentPlayerGame;

    extension(GameManager game)
    {
        public bool IsItemOwned(string itemId) => Record?.IsItemOwned(itemId) ?? false;
        public bool IsItemUnlocked(string itemId) => Record?.IsItemUnlocked(itemId) ?? false;

        // Both conditions must hold: with a threshold of 100, an unlocked item passes at 100
        // points but not at 99.
        public bool IsFeatureUnlockedAtIQ(string itemId, int points) => game.IsItemUnlocked(itemId) && game.PointsFor(itemId) <= points;
        public bool IsFeatureUnlockedAtXP(string itemId, int points) => game.IsFeatureUnlockedAtIQ(itemId, points);
        public bool IsFeatureUnlockedAtCurrentXP(string itemId) => game.IsFeatureUnlockedAtXP(itemId, game.GameData.ProfileStats.GetXPPoints());

        // Passing 0 points admits only features whose threshold is 0.
        public bool ShouldShowTutorialForMode(GameMode mode, bool isPublic) =>
            game.configData?.featureData.GetFeatureDataForMode(mode, isPublic) is { } feature && game.IsFeatureUnlockedAtXP(feature.id, 0);

        // A missing configuration or a negative threshold counts as 0.
        int PointsFor(string itemId) => Math.Max(0, game.configData?.GetUnlockIQPointsForItem(itemId) ?? 0);
    }
}
