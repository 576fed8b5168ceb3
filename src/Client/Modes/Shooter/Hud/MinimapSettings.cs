/*
 * Toggles the large map's panel when the M key goes down, provided a PWGameManager exists. The
 * panel's Active flag serves as the open state, so closing by the back key, which also runs
 * OnPopupClose, stays in step with the key.
 */
namespace Client;

/// <summary>Opens and closes the large map on the right of the screen by key. The match goes on meanwhile.</summary>
public sealed class MinimapSettings : Component
{
    const string kMapKey = "M";

    [Field] Node minimapPopupPanel = null!;

    protected override void OnFrame()
    {
        if (PWGameManager.Instance is null || !GameKeys.WentDown(kMapKey)) return;
        UIManager.Instance.CloseScreen(ScreenId.PingSystemScreenId, playAnimation: false);
        if (minimapPopupPanel.Active) OnPopupClose();
        else OnMinimapClick();
    }

    void OnMinimapClick()
    {
        PlayFlip();
        minimapPopupPanel.Active = true;
        QZ_AndroidBackKeyManager.AddState(new(mButton: null, minimapPopupPanel, mGoBack: OnPopupClose));
        // Starts slightly small so that the tween has room to grow; OutBack briefly overshoots
        // full size.
        minimapPopupPanel.Scale = new(0.85f, 0.85f);
        minimapPopupPanel.ScaleTo(1, 1, 0.15f).With(Ease.OutBack);
    }

    void OnPopupClose()
    {
        PlayFlip();
        minimapPopupPanel.Active = false;
    }

    static void PlayFlip() => QZ_MiniTasks.QZ_SoundManager.Instance.PlayAudioClip("Card_Flip");
}
