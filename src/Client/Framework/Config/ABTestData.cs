namespace Client;

/// <summary>Answers that a trial gave for this player, in place of the usual rules.</summary>
public sealed class ABTestData
{
    public readonly Dictionary<string, int> unlockLevelData = [];
    public readonly Dictionary<string, object> abTestData = [];

    /// <summary>-1 when there is none for the item.</summary>
    public int GetUnlockIQPointsForItem(string itemId) => unlockLevelData.GetValueOrDefault(itemId, -1);

    public bool ShouldShowTutorialForUnlockItem(string itemId, int currentIQPoints) => unlockLevelData.TryGetValue(itemId, out int points) && points >= currentIQPoints;
}
