namespace Client;

/// <summary>Makes a hiding place of every bush of a map without a room.</summary>
public sealed class PWOfflineBushes : Component
{
    protected override void OnFirstFrame()
    {
        foreach (var node in Node.Children)
            if (node.Tag == "Bush") node.Add<PWOfflineBehindHidingScript>();
    }
}
