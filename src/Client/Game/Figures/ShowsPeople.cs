namespace Client;

/// <summary>Makes a panel transparent while it covers a player or the way out of a cell, unless the pointer is on it.</summary>
public sealed class ShowsPeople : Component
{
    /// <summary>Seconds for which the panel stays opaque at first. The player has to read it, and all figures still stand close together.</summary>
    const float kOpaqueTime = 15;

    static readonly Vector2 sChest = new(0, 0.5f);

    [Field] FadeGroup mFade = null!;
    [Field] Rect mPlace = null!;

    float mSeenFor;

    protected override void OnEnabled() => mSeenFor = 0;

    protected override void OnFrame()
    {
        var place = mPlace.Box;
        // Nobody can read the panel behind another screen, such as the reveal of the roles.
        if (UIManager.Instance.GetTopScreen() is null) mSeenFor += Clock.Delta;
        bool hidesWayOut = MatchFamilies.Current?.HidesWayOut(place) == true;
        bool mayFade = mSeenFor >= kOpaqueTime && !place.Contains(Pointer.Main.Position);
        mFade.FadeWhileInTheWay(mayFade && (hidesWayOut || HidesSomebody(place)));
    }

    static bool HidesSomebody(Box place)
    {
        if (Camera.Main is not { } camera) return false;
        foreach (var figure in GameManager.GetInstance().ClassicPeople())
        {
            Vector2 chest = figure.Node.WorldPosition + sChest;
            bool isBehindPanel = place.Contains(camera.ToScreen(chest));
            // Covers is false for players who are hidden. They don't count.
            if (isBehindPanel && figure.Covers(chest)) return true;
        }
        return false;
    }
}
