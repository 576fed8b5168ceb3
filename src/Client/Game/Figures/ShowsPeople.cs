namespace Client;

/// <summary>A panel over the match lets through whom I would see behind it, unless I am reading it.</summary>
public sealed class ShowsPeople : Component
{
    static readonly Vector2 sChest = new(0, 0.5f);

    [Field] FadeGroup mFade = null!;
    [Field] Rect mPlace = null!;

    protected override void OnFrame()
    {
        var place = mPlace.Box;
        mFade.GiveWay(!place.Contains(Pointer.Main.Position) && HidesSomebody(place));
    }

    static bool HidesSomebody(Box place)
    {
        if (Camera.Main is not { } camera) return false;
        foreach (var figure in GameManager.GetInstance().ClassicPeople())
            if (place.Contains(camera.ToScreen(figure.Node.WorldPosition + sChest)) && figure.Covers(figure.Node.WorldPosition + sChest)) return true;
        return false;
    }
}
