using System.Text.Json;

namespace Server;

/// <summary>Texts and pictures of a pack; `Data` is the client's own.</summary>
public sealed record OfferLook(string Title, string Description, string Type, string SelectionMode, int Priority, bool IsConsumable, JsonElement Data);
