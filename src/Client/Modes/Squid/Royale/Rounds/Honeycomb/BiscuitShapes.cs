using Protocol.Rooms;

namespace Client;

/// <summary>The names of the biscuit's shapes in images and animations. What the room calls a triangle looks like a pear, for example.</summary>
static class BiscuitShapes
{
    public static string NameOf(HoneycombShape shape) => shape switch
    {
        HoneycombShape.TRIANGLE => "pear",
        HoneycombShape.STAR => "cat",
        HoneycombShape.UMBRELLA => "fish",
        _ => "flower",
    };
}
