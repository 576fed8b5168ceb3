namespace Client;

/// <summary>The whole map over the middle of the picture, as long as one wants to look at it; the fight goes on.</summary>
public sealed class WideMap : Component
{
    const string kMap = "M";

    [Field] Node mMap = null!;

    protected override void OnFrame()
    {
        if (PWGameManager.Instance is null || !GameKeys.WentDown(kMap)) return;
        QZ_MiniTasks.QZ_SoundManager.Instance.PlayAudioClip("Card_Flip");
        // the calls to the squad would lie over it
        UIManager.Instance.CloseScreen(ScreenId.PingSystemScreenId, false);
        if (mMap.Active) OnPopupClose();
        else OnMinimapClick();
    }

    void OnMinimapClick()
    {
        mMap.Active = true;
        mMap.Scale = new(0.85f, 0.85f);
        mMap.ScaleTo(1, 1, 0.15f).With(Ease.OutBack);
    }

    void OnPopupClose() => mMap.Active = false;
}
