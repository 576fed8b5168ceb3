using Protocol.Rooms;

namespace Client;

/// <summary>What the shapes of the biscuit look like: the room knows them by number, the pictures and clips by name.</summary>
static class Sweets
{
    public static string NameOf(HoneycombShape shape) => shape switch
    {
        HoneycombShape.TRIANGLE => "pear",
        HoneycombShape.STAR => "cat",
        HoneycombShape.UMBRELLA => "fish",
        _ => "flower",
    };
}
