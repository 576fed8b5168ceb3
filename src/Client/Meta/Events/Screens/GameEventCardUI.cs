/*
 * Shows one of three faces: an invitation to register, a confirmation, or a "coming soon" state
 * when there is no entry. SetEventGameCard stores the entry and picks the face, and may be called
 * again as data arrives. A tap plays a short press animation, then sends the entry's id through
 * PreRegistrationManager, and success fades the invitation into the confirmation.
 */
using Api;
using Client;
using QZ_MiniTasks;
using VelMora.Core;
using static Client.QZ_UI_Screen_Strings;

namespace QZ_UIScreens;

/// <summary>Card that is shown while there is no game event. The player can register for an upcoming one with a tap.</summary>
public sealed class GameEventCardUI : BaseCellView
{
    const float kPressedScale = 0.9f, kPressTime = 0.01f, kFadeTime = 0.5f;

    [Field] FadeGroup m_unregisteredStateCG = null!;
    [Field] Label m_preRegisterText = null!;
    [Field] Label m_limitedSlotsTxt = null!;
    [Field] Label m_earlyAccessTxt = null!;
    [Field] FadeGroup m_registeredStateCG = null!;
    [Field] Label m_preRegisterCompleteText = null!;
    [Field] Label m_ContactTxt = null!;
    [Field] Label m_comingSoonTxt = null!;
    [Field] Node m_emptyState = null!;
    [Field] Button m_eventCardBtn = null!;
    [Field] Node mScaleContentsOnClick = null!;

    /// <summary>
    /// While this is null, a tap does nothing at all: no animation, sound or request.
    /// </summary>
    PreRegistrationEntry? mPreRegistrationEntry;
    /// <summary>
    /// True while a request is awaited. Further taps still animate, but send no second request.
    /// </summary>
    bool mIsRegistering;

    protected override void OnCreated() => m_eventCardBtn.Tapped += OnEventButtonPressed;

    protected override void OnEnabled()
    {
        m_preRegisterText.Text = PRE_REGISTER;
        m_limitedSlotsTxt.Text = LIMITED_SLOTS;
        m_earlyAccessTxt.Text = EARLY_ACCESS;
        m_preRegisterCompleteText.Text = PRE_REGISTER_COMPLETE;
        m_ContactTxt.Text = WILL_BE_IN_TOUCH;
        m_comingSoonTxt.Text = COMING_SOON.ToUpperInvariant();
        // A card that was disabled in the middle of a press would otherwise come back shrunken.
        mScaleContentsOnClick.Scale = Vector2.One;
    }

    /// <param name="preRegistrationEntry">Null to show "COMING SOON" instead.</param>
    public void SetEventGameCard(PreRegistrationEntry? preRegistrationEntry)
    {
        mPreRegistrationEntry = preRegistrationEntry;
        // A null entry matches neither pattern, so both groups are hidden. The same goes for an
        // entry with any other status, but then the empty state stays hidden too.
        ShowState(isOpen: preRegistrationEntry is { PlayerStatus: PlayerPreRegistrationStatus.PlayerPreregisterNoStatus },
            isRegistered: preRegistrationEntry is { PlayerStatus: PlayerPreRegistrationStatus.PlayerPreregisterPreregistered });
        m_emptyState.Active = preRegistrationEntry is null;
        Node.Active = true;
    }

    /// <summary>Shows the player's registration status for an event.</summary>
    public void SetCardStateForPreRegistration(PlayerEventEntryStatus entryStatus) =>
        ShowState(isOpen: entryStatus == PlayerEventEntryStatus.PlayerEventNoStatus,
            isRegistered: entryStatus == PlayerEventEntryStatus.PlayerEventPreregistered);

    void ShowState(bool isOpen, bool isRegistered)
    {
        Show(m_unregisteredStateCG, isOpen);
        Show(m_registeredStateCG, isRegistered);
    }

    /// <summary>
    /// Sets the alpha as well, since a finished registration leaves the invitation at 0 and it
    /// would stay invisible when activated again.
    /// </summary>
    static void Show(FadeGroup state, bool value)
    {
        state.Node.Active = value;
        state.Alpha = value ? 1 : 0;
    }

    void OnEventButtonPressed()
    {
        if (mPreRegistrationEntry is not { } entry) return;
        // The callback uses the entry from the moment of the tap, even if the card gets another
        // one during the animation.
        mScaleContentsOnClick.ScaleTo(kPressedScale, kPressedScale, kPressTime).OnEnd(() =>
        {
            mScaleContentsOnClick.Scale = Vector2.One;
            QZ_SoundManager.Instance.PlayButtonClickClip();
            if (entry.PlayerStatus == PlayerPreRegistrationStatus.PlayerPreregisterNoStatus) PreRegisterPlayerForEvent(entry).Forget();
        });
    }

    /// <summary>Registers the player for an event. If that fails, they can try again.</summary>
    async Task PreRegisterPlayerForEvent(PreRegistrationEntry entry)
    {
        if (mIsRegistering || PreRegistrationManager.GetInstance() is not { } preRegistrations) return;
        mIsRegistering = true;
        var status = await preRegistrations.JoinPreRegistration(entry.Id).For(this);
        mIsRegistering = false;
        if (status != PlayerPreRegistrationStatus.PlayerPreregisterPreregistered)
        {
            QZPopUpManager.Instance?.ShowNotice(ErrorMessages.GENERIC_ERROR_MESSAGE);
            return;
        }
        // The fades run one after the other, 0.5 seconds each. The confirmation starts from the
        // alpha of 0 that Show gave it while hidden.
        m_unregisteredStateCG.FadeTo(0, kFadeTime).OnEnd(() =>
        {
            m_unregisteredStateCG.Node.Active = false;
            m_registeredStateCG.Node.Active = true;
            m_registeredStateCG.FadeTo(1, kFadeTime);
        });
    }
}
