namespace Client;

/// <summary>Turns every bush of the map into a hiding place, in scenes without a room.</summary>
public sealed class PWOfflineBushes : Component
{
    protected override void OnFirstFrame()
    {
        foreach (var node in Node.Children)
            if (node.Tag == "Bush") node.Add<PWOfflineBehindHidingScript>();
    }
}
