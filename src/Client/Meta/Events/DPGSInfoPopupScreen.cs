/*
 * Describes a single event to the player. Open wraps the entry in the screen's input data, OnPush
 * takes it out again, stores it and has SetUI fill the controls. The stored entry is also what the
 * leaderboard button passes on, so that handler relies on OnPush having run. The texts are set at
 * once, while the picture follows through a download callback.
 */
using System.Globalization;
using QZ_MiniTasks;

namespace Client;

/// <summary>Popup in the lobby that describes the room's event and shows its entry fee, with a button for its leaderboard.</summary>
public sealed class DPGSInfoPopupScreen : PopUp
{
    [Field] Button closeBtn = null!, leaderboardBtn = null!;
    [Field] Image m_eventImg = null!, m_entryCurrencyIcon = null!;
    [Field] Label m_titleTxt = null!, m_descTxt = null!, m_entryFeeTxt = null!;
    [Field] Node mFee = null!, m_loadingHolder = null!;

    GameEventEntryDetail eventEntryDetail = null!;

    public static Task Open(GameEventEntryDetail entry) =>
        UIManager.Instance.Show(ScreenId.DPGSInfoPopupScreenId, new() { ["data"] = new EventPopupScreenInputData { EventEntry = entry } });

    public override void OnSetup()
    {
        closeBtn.Tapped += ClosedButtonOnTap;
        leaderboardBtn.Tapped += OnLeaderboardBtnTap;
    }

    public override void OnPush(Data data)
    {
        PushFinished();
        // The key must be the same "data" that Open writes.
        eventEntryDetail = data.Get<EventPopupScreenInputData>("data")!.EventEntry;
        SetUI(eventEntryDetail);
    }

    public override void OnPop() => PopFinished();

    void SetUI(GameEventEntryDetail entry)
    {
        var details = entry.eventCustomData;
        m_titleTxt.Text = ScriptLocalization.Get(entry.eventEntry?.Title).ToUpperInvariant();
        m_descTxt.Text = ScriptLocalization.Get(details?.PopupDetails?.Description);
        // The pattern fails for a missing entry, a null id and an empty id alike, so the button is
        // hidden in all three cases.
        leaderboardBtn.Node.Active = entry.eventEntry is { TournamentId.Length: > 0 };
        // Only a missing fee hides this node. A fee whose value is 0 is still shown, as "0".
        mFee.Active = details?.eventFee is not null;
        if (details?.eventFee is { } fee)
        {
            m_entryCurrencyIcon.Sprite = AssetBundleManager.Instance.GetCurrencySprite(fee.Type);
            m_entryFeeTxt.Text = fee.Value.ToString(CultureInfo.InvariantCulture);
        }
        if (details?.smallTileBGImg is { Length: > 0 } image) ShowImage(image);
    }

    /// <summary>Downloads the event's image. Shows a loading indicator until the image is there.</summary>
    void ShowImage(string address)
    {
        m_loadingHolder.Active = true;
        m_eventImg.Node.Active = false;
        // Both nodes follow the same flag, so one is active whenever the other isn't. If the
        // callback gets false, the loading indicator stays.
        IconManager.Instance.DownloadAndSetIconSprite(address, m_eventImg, isThere =>
        {
            m_loadingHolder.Active = !isThere;
            m_eventImg.Node.Active = isThere;
        });
    }

    public void ClosedButtonOnTap() => UIManager.Instance.CloseScreen(id);

    public void OnLeaderboardBtnTap()
    {
        QZ_SoundManager.Instance.PlayButtonClickClip();
        QZ_UIScreens.LeaderBoardScreen.OpenOfEvent(eventEntryDetail);
    }
}
