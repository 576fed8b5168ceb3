using System.Text.Json;

namespace Server;

/// <summary>Texts and look of a pack. `Data` is passed on to the client.</summary>
public sealed record OfferLook(string Title, string Description, string Type, string SelectionMode, int Priority, bool IsConsumable, JsonElement Data);
