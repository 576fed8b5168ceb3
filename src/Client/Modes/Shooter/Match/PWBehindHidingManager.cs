namespace Client;

/// <summary>Makes a hiding place of every bush of the map.</summary>
public sealed class PWBehindHidingManager : Component
{
    const string kBush = "Bush";

    protected override void OnFirstFrame()
    {
        foreach (var node in Node.GetAbove<MapView>()?.Node.Children ?? [])
            if (node.Tag == kBush && node.Get<PWBehindHidingScript>() is null) node.Add<PWBehindHidingScript>();
    }
}
