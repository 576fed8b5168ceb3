namespace Server;

/// <summary>The items that can be rented for a video ad.</summary>
public sealed class RentableItems(GameContent content)
{
    const int kForClip = 1;

    readonly HashSet<string> _items = content.Config("jsons/zor_rent").GetProperty("zor_rent").EnumerateObject()
        .Where(item => item.Value.GetProperty("opn").EnumerateArray().Any(option => option.GetProperty("tp").GetInt32() == kForClip))
        .Select(item => item.Name).ToHashSet();

    public bool ForClips(string item) => _items.Contains(item);
}
