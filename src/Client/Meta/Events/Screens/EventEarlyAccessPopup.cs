/*
 * Offers early access to an event and leads on to its checklist. Open queues the screen with the
 * event's setting as data; OnPush then stores that setting and fills the labels and the avatar
 * from it. The checklist opens from the button, or directly from OnPush when the display setting
 * allows it for the current count of showings.
 */
using Client;
using QZ_MiniTasks;
using Tarsel.Core;

namespace QZ_UIScreens;

/// <summary>Popup that offers early access to an event, and leads to the checklist that the player has to complete for it.</summary>
public sealed class EventEarlyAccessPopup : PopUp
{
    [Field] Label m_ReadyText = null!;
    [Field] Label m_seasonName = null!;
    [Field] Button m_earlyAccessBtn = null!;
    [Field] Label m_earlyAccessBtnText = null!;
    [Field] Button m_closeBtn = null!;
    [Field] AvatarHolderWithBase m_avatarHolder = null!;

    static readonly PlayerOwned<int> sTimesShown = new();

    EventPopupSetting eventPopupSetting = null!;

    public static void Open(EventPopupSetting setting) => UIManager.Instance.QueuePush(ScreenId.EventEarlyAccessPopupId, new() { ["data"] = setting });

    public override void OnSetup()
    {
        m_earlyAccessBtn.WhenPressed(AudioClipHandler.ClickPositive, OnEarlyAccessBtnTap);
        m_closeBtn.Tapped += OnCloseBtnClicked;
    }

    public override void OnPush(Data data)
    {
        PushFinished();
        QZ_SoundManager.Instance.PlayAudioClip("Offer_Popup");
        InitializeEarlyAccessPopup(data.Get<EventPopupSetting>("data")!);
    }

    public override void OnPop() => PopFinished();

    void InitializeEarlyAccessPopup(EventPopupSetting setting)
    {
        eventPopupSetting = setting;
        // The setting is already stored here, so the button can still open the checklist when
        // there is nothing to display. Such a showing isn't counted.
        if (setting.mainDisplaySetting is not { } display) return;
        m_ReadyText.Text = ScriptLocalization.Get(display.header);
        m_earlyAccessBtnText.Text = ScriptLocalization.Get(display.button);
        m_seasonName.Text = ScriptLocalization.Get("SEASON 1");
        if (Store.GetCustomizeStoreItems().Find(item => item.Id == display.characterId) is { } item) m_avatarHolder.InitializeAvatarWithBase(item, loop: true);
        // Raised before the check, so the number passed on includes this showing.
        sTimesShown.Value++;
        if (display.CanAutoMoveToNextScreen(sTimesShown.Value)) OnEarlyAccessBtnTap();
    }

    void OnEarlyAccessBtnTap() => ChecklistPopupScreen.Open(eventPopupSetting);

    void OnCloseBtnClicked() => UIManager.Instance.CloseScreen(ScreenId.EventEarlyAccessPopupId);
}
