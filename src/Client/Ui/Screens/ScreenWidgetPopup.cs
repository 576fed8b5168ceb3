/*
 * Blends a flat and a gradient image to a pair of colours, taken either from two parallel lists by
 * index or from the local player's avatar. Opening or refreshing the popup picks the pair from the
 * open screens, while events received as long as it is enabled can set an index, ask for the
 * avatar's colours or hide everything. All these paths record their choice in preIndex, which lets
 * a refresh skip a blend that would change nothing.
 */
namespace Client;

/// <summary>The shared background below screens that need one. Its colours depend on the open screens.</summary>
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
    /// <summary>
    /// Index of the pair applied last, or -1 for avatar colours. Since -1 matches no list index,
    /// the first indexed choice is always blended.
    /// </summary>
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
        QZ_GameEventHandler.Instance().OnChangeColorBasedOnAvatar += ChangeColorBasedOnAvatar;
        GameActionManager.CustomLobbyShopUIAction.ShowLobbyPreview += ShowCanvasGroup;
    }

    protected override void OnDisabled()
    {
        QZ_GameEventHandler.Instance().OnChangeBGColor -= ChangeColor;
        QZ_GameEventHandler.Instance().OnChangeColorBasedOnAvatar -= ChangeColorBasedOnAvatar;
        GameActionManager.CustomLobbyShopUIAction.ShowLobbyPreview -= ShowCanvasGroup;
    }

    public void ChangeColorLerp()
    {
        if (GetScreen(ScreenId.PlayerProfileScreenId) || GetScreen(ScreenId.CustomizationScreenId) || GetScreen(ScreenId.MainEntryScreenId))
        {
            ChangeColorBasedOnAvatar();
            return;
        }
        int index = UIManager.Instance.IsOpen(ScreenId.RoomCodeEntryScreenId) ? kRoomCodeColors : kDefaultColors;
        EnableGlow(true);
        // After ChangeColor(2), for example, preIndex is 2, so the next refresh blends back to
        // pair 0 or 1.
        if (index == preIndex) return;
        preIndex = index;
        Blend(m_flatColor[index], m_gradientColor[index], duration);
    }

    public void ChangeColorBasedOnAvatar()
    {
        // A missing profile or avatar counts as colour 0.
        int color = GameManager.GetInstance().GetMyProfile()?.Avatar?.Color ?? 0;
        preIndex = kAvatarColors;
        Blend(AvatarManager.Instance.GetAvatarProfileBGColor(color), AvatarManager.Instance.GetAvatarProfileGredientColor(color), duration);
        EnableGlow(true);
    }

    /// <summary>Whether a screen is on top. While this popup, the shared background, is on top itself, the screen only has to be open.</summary>
    public bool GetScreen(Id screen)
    {
        // With no screen on top, the comparison is with null and gives false.
        var top = UIManager.Instance.GetTopScreen();
        return top == this ? UIManager.Instance.IsOpen(screen) : top?.id == screen;
    }

    public void ChangeColor(int index)
    {
        // Recorded so that a later refresh compares with this pair. The index must exist in both
        // lists.
        preIndex = index;
        Blend(m_flatColor[index], m_gradientColor[index], time: 0);
        EnableGlow(index != kColorsWithoutGlow);
    }

    public void EnableGlow(bool value)
    {
        if (m_GlowImg != null) m_GlowImg.Active = value;
    }

    /// <summary>Shows or hides the background. It is hidden while the player previews furniture in the lobby.</summary>
    public void ShowCanvasGroup(bool value) => canvasCG.Show(value);

    void Blend(Color flat, Color gradient, float time)
    {
        m_flatColorImg.TintTo(flat, time);
        // Keeps the image's current alpha, so the gradient colour's own alpha has no effect.
        m_grdientColorImg.TintTo(gradient with { A = m_grdientColorImg.Alpha }, time);
    }
}
