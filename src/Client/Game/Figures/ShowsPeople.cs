namespace Client;

/// <summary>A panel over the match lets through whom I would see behind it, and the way out of my cell, unless I am reading it.</summary>
public sealed class ShowsPeople : Component
{
    /// <summary>Seconds for which it is new to me: at first all stand together, and I have to read what it says.</summary>
    const float kNew = 15;

    static readonly Vector2 sChest = new(0, 0.5f);

    [Field] FadeGroup mFade = null!;
    [Field] Rect mPlace = null!;

    float mSeenFor;

    protected override void OnEnabled() => mSeenFor = 0;

    protected override void OnFrame()
    {
        var place = mPlace.Box;
        // while roles are told, nobody reads it
        if (UIManager.Instance.GetTopScreen() is null) mSeenFor += Clock.Delta;
        bool hidesWayOut = MatchFamilies.Current?.HidesWayOut(place) == true;
        mFade.GiveWay(mSeenFor >= kNew && !place.Contains(Pointer.Main.Position) && (hidesWayOut || HidesSomebody(place)));
    }

    static bool HidesSomebody(Box place)
    {
        if (Camera.Main is not { } camera) return false;
        foreach (var figure in GameManager.GetInstance().ClassicPeople())
            if (place.Contains(camera.ToScreen(figure.Node.WorldPosition + sChest)) && figure.Covers(figure.Node.WorldPosition + sChest)) return true;
        return false;
    }
}
