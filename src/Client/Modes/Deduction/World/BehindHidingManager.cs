using Maps;

namespace Client;

/// <summary>Hides the names and emotes of players who are covered by something tall, e.g. a tree.</summary>
public sealed class BehindHidingManager : Component
{
    [Field] MapView mMap = null!;

    protected override void OnFrame()
    {
        if (mMap.Layout is not { Bushes.Length: > 0 } map) return;
        foreach (var figure in MatchPeople.All)
        {
            bool isBehind = !figure.IsGhoat && IsCovered(map.Bushes, figure.Node.WorldPosition);
            if (isBehind == figure.isBehindHidingObject) continue;
            figure.isBehindHidingObject = isBehind;
            // Despite its name, this hides the player's emotes if the argument is true.
            figure.DisableEmoteHiding(isBehind);
        }
    }

    static bool IsCovered(MapBush[] covers, Vector2 feet)
    {
        foreach (var cover in covers)
            if (cover.Area.Contains(feet)) return true;
        return false;
    }
}
