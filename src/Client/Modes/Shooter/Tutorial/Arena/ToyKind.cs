using System.Text.Json;

namespace Client;

/// <summary>What a size of toy can take, how fast it runs and what it is worth.</summary>
public sealed record ToyKind(int Health, float Speed, int Points)
{
    static Dictionary<ZombieTypes, ToyKind>? sAll;

    public static ToyKind Of(ZombieTypes type) => (sAll ??= Read())[type];

    static Dictionary<ZombieTypes, ToyKind> Read()
    {
        using var rules = JsonDocument.Parse(Content.Text("rules/zombie") ?? throw new FileNotFoundException("rules/zombie"));
        return rules.RootElement.GetProperty("kinds").EnumerateObject().ToDictionary(
            kind => Enum.Parse<ZombieTypes>(kind.Name),
            kind => new ToyKind(kind.Value.GetProperty("health").GetInt32(), kind.Value.GetProperty("speed").GetSingle(), kind.Value.GetProperty("points").GetInt32()));
    }
}
