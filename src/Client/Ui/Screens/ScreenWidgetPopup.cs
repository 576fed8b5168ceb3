namespace Client;

/// <summary>The shared background below screens that ask for one; its colours follow the screen on top.</summary>
public sealed class ScreenWidgetPopup : PopUp
{
    const int kDefaultColors = 0, kRoomCodeColors = 1, kColorsWithoutGlow = 2, kAvatarColors = -1;

    [Field] List<Color> m_flatColor = [];
    [Field] List<Color> m_gradientColor = [];
    [Field] Image m_flatColorImg = null!;
    [Field] Image m_grdientColorImg = null!;
    [Field] Node? m_GlowImg;
    [Field] float duration = 0.3f;
    [Field] FadeGroup canvasCG = null!;
    int preIndex = kAvatarColors;

    public override void OnPush(Data data)
    {
        PushFinished();
        ChangeColorLerp();
    }

    public override void OnPop() => PopFinished();

    public override void OnRefresh(Data data) => ChangeColorLerp();

    protected override void OnEnabled()
    {
        QZ_GameEventHandler.Instance().OnChangeBGColor += ChangeColor;
        GameActionManager.CustomLobbyShopUIAction.ShowLobbyPreview += ShowCanvasGroup;
    }

    protected override void OnDisabled()
    {
        QZ_GameEventHandler.Instance().OnChangeBGColor -= ChangeColor;
        GameActionManager.CustomLobbyShopUIAction.ShowLobbyPreview -= ShowCanvasGroup;
    }

    public void ChangeColorLerp()
    {
        int index = UIManager.Instance.GetScreen(ScreenId.RoomCodeEntryScreenId) != null ? kRoomCodeColors : kDefaultColors;
        EnableGlow(index != kColorsWithoutGlow);
        if (index == preIndex) return;
        preIndex = index;
        m_flatColorImg.TintTo(m_flatColor[index], duration);
        m_grdientColorImg.TintTo(m_gradientColor[index], duration);
    }

    public void ChangeColor(int index)
    {
        preIndex = index;
        m_flatColorImg.Color = m_flatColor[index];
        m_grdientColorImg.Color = m_gradientColor[index];
        EnableGlow(index != kColorsWithoutGlow);
    }

    public void EnableGlow(bool value)
    {
        if (m_GlowImg != null) m_GlowImg.Active = value;
    }

    public void ShowCanvasGroup(bool value) => (canvasCG.Alpha, canvasCG.Interactable, canvasCG.Touchable) = (value ? 1 : 0, value, value);
}
