/*
 * Reads the rental configuration once, on construction, and keeps the names of items with an
 * option of type 1, so that `Contains` is only a set lookup.
 */
using System.Text.Json;

namespace Server;

/// <summary>The items that can be rented for a video ad.</summary>
public sealed class RentableItems(GameContent content)
{
    const int kForAd = 1;

    readonly HashSet<string> _items = content.Config("jsons/zor_rent").GetProperty("zor_rent").EnumerateObject()
        .Where(item => IsForAd(item.Value)).Select(item => item.Name).ToHashSet();

    public bool Contains(string item) => _items.Contains(item);

    /// <summary>
    /// One matching option is enough; a missing `opn` or `tp` throws and so fails the construction.
    /// </summary>
    static bool IsForAd(JsonElement item) => item.GetProperty("opn").EnumerateArray().Any(option => option.GetProperty("tp").GetInt32() == kForAd);
}
