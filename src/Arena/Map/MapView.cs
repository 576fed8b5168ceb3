using Engine;
using Maps;

namespace Arena;

/// <summary>Shows a map and makes it solid; its named spots and objects are nodes below it.</summary>
public class MapView : Component
{
    /// <summary>Name of the file in <c>content/maps</c>.</summary>
    public string Map
    {
        get;
        set
        {
            if (field == value) return;
            field = value;
            Layout = MapFiles.Load(value);
            if (Layout is not null) MapSolidNodes.Make(Node, Layout);
        }
    } = "";

    public MapLayout? Layout { get; private set; }
    /// <summary>What hides this one turns see-through.</summary>
    public Node? Me { get; set; }
    /// <summary>0 day, 1 black.</summary>
    public float Darkness { get; set; }
}
