using System.Text.Json;
using Protocol;

namespace Client;

/// <summary>What the catalogue requires for unlocking or buying an item.</summary>
public readonly record struct ItemUnlockCondition(List<JsonElement> unlockedDict)
{
    const string squidRoyaleWinKey = PlayerStatistics.PLAYGROUND_WINS, isOwnedKey = "io";

    /// <summary>Number of Playground matches that the player must win; 0 if none is required.</summary>
    public int GetSquidWinValue => Find(squidRoyaleWinKey)?.GetInt32() ?? 0;

    /// <summary>True if the item can't be bought.</summary>
    public bool IsOwnedValue => Find(isOwnedKey) is { ValueKind: JsonValueKind.True };

    JsonElement? Find(string key)
    {
        foreach (var condition in unlockedDict.Where(condition => condition.ValueKind == JsonValueKind.Object))
        {
            bool hasKey = condition.TryGetProperty("key", out var name) && name.GetString() == key;
            if (hasKey && condition.TryGetProperty("value", out var value)) return value;
        }
        return null;
    }
}
