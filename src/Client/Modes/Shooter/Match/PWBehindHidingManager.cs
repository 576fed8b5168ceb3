namespace Client;

/// <summary>Turns every bush of the map into a hiding place.</summary>
public sealed class PWBehindHidingManager : Component
{
    const string kBush = "Bush";

    readonly List<PWBehindHidingScript> listDisabledObjectForSpectator = [];

    public static PWBehindHidingManager? Instance { get; private set; }

    public void AddListOfObject(IEnumerable<PWBehindHidingScript> spots) => listDisabledObjectForSpectator.AddRange(spots);

    /// <summary>Makes the bushes hide nobody from the local player, who only watches.</summary>
    public void DisabledObjectForSpectator()
    {
        foreach (var spot in listDisabledObjectForSpectator) spot.Uncover();
    }

    protected override void OnCreated() => Instance = this;

    protected override void OnDestroyed()
    {
        if (Instance == this) Instance = null;
    }

    protected override void OnFirstFrame()
    {
        foreach (var node in Node.GetAbove<MapView>()?.Node.Children ?? [])
            if (node.Tag == kBush) node.Add<PWBehindHidingScript>();
    }
}
