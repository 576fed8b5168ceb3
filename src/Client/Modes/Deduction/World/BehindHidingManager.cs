namespace Client;

/// <summary>Who walks behind a tree or a clothes line loses his name there, and no face over his head betrays him.</summary>
public sealed class BehindHidingManager : Component
{
    [Field] MapView mMap = null!;

    protected override void OnFrame()
    {
        if (mMap.Layout is not { Bushes.Length: > 0 } map) return;
        foreach (var figure in MatchPeople.All)
        {
            var feet = figure.Node.WorldPosition;
            bool isBehind = !figure.IsGhoat && Array.Exists(map.Bushes, cover => cover.Area.Contains(feet));
            if (isBehind == figure.isBehindHidingObject) continue;
            figure.isBehindHidingObject = isBehind;
            figure.DisableEmoteHiding(isBehind);
        }
    }
}
