using System.Text.Json;

namespace Client;

/// <summary>What a size of toy can take, how fast it runs and what it is worth.</summary>
/// <param name="TrialBite">What it takes of the hundred that a hero on trial has.</param>
public sealed record ToyKind(int Health, float Speed, int Points, int TrialBite)
{
    static Dictionary<ZombieTypes, ToyKind>? sAll;

    public static ToyKind Of(ZombieTypes type) => (sAll ??= Read())[type];

    static Dictionary<ZombieTypes, ToyKind> Read()
    {
        using var rules = JsonDocument.Parse(Content.Text("rules/zombie") ?? throw new FileNotFoundException("rules/zombie"));
        return rules.RootElement.GetProperty("kinds").EnumerateObject().ToDictionary(
            kind => Enum.Parse<ZombieTypes>(kind.Name),
            kind => kind.Value.Deserialize<ToyKind>(JsonSerializerOptions.Web)!);
    }
}
