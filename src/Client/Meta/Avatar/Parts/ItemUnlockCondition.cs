using System.Text.Json;
using Protocol;

namespace Client;

/// <summary>What the catalogue asks of somebody who wants a thing.</summary>
public readonly record struct ItemUnlockCondition(List<JsonElement> unlockedDict)
{
    const string squidRoyaleWinKey = PlayerStatistics.PLAYGROUND_WINS, isOwnedKey = "io";

    /// <summary>So many rounds of the playground won; 0: none are asked for.</summary>
    public int GetSquidWinValue => Find(squidRoyaleWinKey)?.GetInt32() ?? 0;

    /// <summary>It can't be bought.</summary>
    public bool IsOwnedValue => Find(isOwnedKey) is { ValueKind: JsonValueKind.True };

    JsonElement? Find(string key)
    {
        foreach (var condition in unlockedDict)
            if (condition.ValueKind == JsonValueKind.Object && condition.TryGetProperty("key", out var name) && name.GetString() == key
                && condition.TryGetProperty("value", out var value))
                return value;
        return null;
    }
}
