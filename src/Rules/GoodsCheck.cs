using System.Text.Json;

namespace Rules;

/// <summary>Finds items that the tables of `rules` pay or sell but that don't exist. One with a misspelt id would never reach a player.</summary>
static class GoodsCheck
{
    const string kItems = "gameelements";

    public static IEnumerable<string> FindProblems(string contentFolder, Rulebook book)
    {
        using var items = JsonDocument.Parse(File.ReadAllText(Path.Combine(contentFolder, "config", "jsons", $"{kItems}.json")));
        HashSet<string> known = [.. items.RootElement.GetProperty(kItems).EnumerateArray().Select(item => item.GetProperty("id").GetString()!)];
        return [.. from file in Directory.GetFiles(Path.Combine(contentFolder, "rules"), "*.json").Order()
                   let table = Path.GetFileNameWithoutExtension(file)
                   from id in GoodsIn(book.Find(table)).Distinct()
                   where !known.Contains(id)
                   select $"rules/{table}.json: \"{id}\" is no item"];
    }

    static IEnumerable<string> GoodsIn(JsonElement json) => json.ValueKind switch
    {
        JsonValueKind.Array => json.EnumerateArray().SelectMany(GoodsIn),
        JsonValueKind.Object when ItemOf(json) is { } item => [item],
        JsonValueKind.Object => json.EnumerateObject().SelectMany(entry => GoodsIn(entry.Value)),
        _ => [],
    };

    /// <summary>Id of the item if the JSON is a reward; otherwise null. Offers write "itemId", all other tables "id" beside the amount "qt".</summary>
    static string? ItemOf(JsonElement json)
    {
        if (json.TryGetProperty("qt", out _) && json.TryGetProperty("id", out var item)) return item.GetString();
        return json.TryGetProperty("itemId", out item) ? item.GetString() : null;
    }
}
