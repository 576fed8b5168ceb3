using Client;
using QZ_MiniTasks;
using static Client.QZ_UI_Screen_Strings;

namespace QZ_UIScreens;

/// <summary>Card of a game event, drawn as a television. A sheet covers it until three days before the event.</summary>
public sealed class EventSeasonCard : BaseCellView
{
    const long kStartsSoonPeriod = 3 * 86400;
    const float kPressedScale = 0.96f, kPressTime = 0.05f, kSwitchOnTime = 0.15f, kShakeAngle = 3, kShakeTime = 0.4f;

    [Field] Button m_cardButton = null!;
    [Field] Node m_goldenOuterBorder = null!;
    [Field] Image mCase = null!;
    [Field] Image m_seasonEventIcon = null!;
    [Field] Node m_lodingHolder = null!;
    [Field] Node mSheet = null!;
    [Field] Node m_goldenSeasonCountHolder_Large = null!;
    [Field] Label m_seasonCountTxt_Large = null!;
    [Field] Node m_goldenSeasonCountHolder_Small = null!;
    [Field] Label m_seasonCountTxt_Small = null!;
    [Field] Node m_blackStripHolder = null!;
    [Field] EventCountDownTimer m_EventCountDownTimer = null!;
    [Field] Panel m_btnHolder = null!;
    [Field] Label m_btnText = null!;
    [Field] Label m_comingSoonText = null!;
    [Field] Node m_winnerDetailsHolder = null!;
    [Field] Label m_winnerName = null!;
    [Field] Image m_winnerIcon = null!;
    [Field] Node mAerial = null!;

    /// <summary>Colours of the television's case, used in turn. <see cref="mOffCase"/> is for events that are over and greyed out.</summary>
    [Field] List<Color> mCases = [];
    [Field] Color mOffCase;
    [Field] Color mOffPicture;

    GameEventEntryDetail? mGameEventEntryDetail;
    Action<bool, string, int>? OnCardClickedAC;

    /// <summary>True if the event is running or begins within three days, so that a tap on the card leads to it.</summary>
    public bool IsAvailableToParticipate { get; private set; }

    bool HasWinner => mGameEventEntryDetail is { HasEventEnded: true } over && !string.IsNullOrEmpty(over.eventCustomData?.GetWinnersUrl());

    protected override void OnCreated()
    {
        m_cardButton.Tapped += OnCardClicked;
        m_cardButton.Pressed += OnButtonPressed;
        m_cardButton.Released += ResetToOriginalState;
    }

    protected override void OnEnabled() => ResetToOriginalState();

    protected override void OnPointerEnter(Pointer pointer) => mAerial.Punch(new Vector2(0.05f, 0.12f), time: 0.4f, swings: 4);

    /// <param name="onCardClicked">Receives <see cref="IsAvailableToParticipate"/>, the event's id and its map.</param>
    /// <param name="btnText">Text of the button; if empty, it depends on the event.</param>
    /// <param name="index">Position in the list, which determines how the card looks.</param>
    public void InitailizeEventCard(GameEventEntryDetail gameEventEntryDetail, Action<bool, string, int> onCardClicked, string btnText, int index)
    {
        mGameEventEntryDetail = gameEventEntryDetail;
        OnCardClickedAC = onCardClicked;
        IsAvailableToParticipate = DoesEventStartsWithin3Days() || gameEventEntryDetail.IsEventRunning;
        ShowGreyOutState(gameEventEntryDetail is { HasEventEnded: true, eventCustomData.GreyOutEvent: true }, index);
        SetSeasonCountText();
        SetTextOnBlackStrip();
        DownLoadSeasonIconImage();
        SetButtonState(btnText, index);
        SetComingSoonText();
        SetWinnerDetails();
    }

    /// <summary>Opens the image from a thin line, like an old television that is switched on.</summary>
    public void SwitchOn(float delay)
    {
        m_seasonEventIcon.Node.Scale = new(1, 0.02f);
        m_seasonEventIcon.Node.ScaleTo(1, 1, kSwitchOnTime).After(delay);
    }

    bool DoesEventStartsWithin3Days()
    {
        if (mGameEventEntryDetail?.eventEntry is not { } entry) return false;
        long secondsLeft = entry.StartTime - VLSDKManager.ServerTimestamp;
        return secondsLeft is > 0 and < kStartsSoonPeriod;
    }

    bool IsEventInComingSoonState() => !IsAvailableToParticipate && !mGameEventEntryDetail!.HasEventEnded;

    void ShowGreyOutState(bool isGrey, int index)
    {
        mCase.Color = isGrey ? mOffCase : mCases[index % mCases.Count];
        m_seasonEventIcon.Color = isGrey ? mOffPicture : Color.White;
    }

    void SetSeasonCountText()
    {
        m_goldenOuterBorder.Active = m_goldenSeasonCountHolder_Large.Active = IsAvailableToParticipate;
        m_goldenSeasonCountHolder_Small.Active = !IsAvailableToParticipate;
        m_seasonCountTxt_Large.Text = m_seasonCountTxt_Small.Text =
            Label.Escape(ScriptLocalization.Get(mGameEventEntryDetail!.eventEntry!.Title).ToUpperInvariant());
        mSheet.Active = IsEventInComingSoonState();
    }

    /// <summary>Counts down to the start of the event in the last three days before it, and then to the end, if the event has one.</summary>
    void SetTextOnBlackStrip()
    {
        m_blackStripHolder.Active = IsAvailableToParticipate && (DoesEventStartsWithin3Days() || !mGameEventEntryDetail!.IsIndefiniteEvent);
        m_EventCountDownTimer.SetEventCountDownTimer(m_blackStripHolder.Active ? mGameEventEntryDetail : null);
    }

    void DownLoadSeasonIconImage()
    {
        m_lodingHolder.Active = true;
        var shown = mGameEventEntryDetail;
        IconManager.Instance.DownloadAndSetIconSprite(shown!.eventCustomData?.smallTileBGImg, m_seasonEventIcon, _ =>
        {
            if (this.IsAlive() && shown == mGameEventEntryDetail) m_lodingHolder.Active = false;
        });
    }

    void SetButtonState(string btnText, int index)
    {
        m_btnHolder.Node.Active = HasWinner || IsAvailableToParticipate;
        // Enter and Space press the card whose button has a ring.
        string playStyle = index == 0 ? "primary-ring" : "primary";
        m_btnHolder.Style = HasWinner ? "secondary" : playStyle;
        string eventText = HasWinner ? SEE_WINNER : mGameEventEntryDetail!.Description.EventGameName.ToUpperInvariant();
        m_btnText.Text = btnText != "" ? btnText : eventText;
    }

    void SetComingSoonText()
    {
        m_comingSoonText.Node.Active = !m_btnHolder.Node.Active;
        m_comingSoonText.Text = IsEventInComingSoonState() ? COMING_SOON.ToUpperInvariant() + "!" : EVENT_ENDED.ToUpperInvariant();
    }

    void SetWinnerDetails()
    {
        var winner = HasWinner ? LeaderboardData.GetBannerDisplayArgs(mGameEventEntryDetail!.eventCustomData!.WinnerData) : null;
        m_winnerDetailsHolder.Active = winner != null;
        m_winnerName.Text = Label.Escape(winner?.GetWinnerName() ?? "");
        IconManager.Instance.DownloadAndSetIconSprite(winner?.GetWinnerDisplayPicUrl(), m_winnerIcon);
    }

    void OnButtonPressed()
    {
        m_cardButton.Node.ScaleTo(kPressedScale, kPressedScale, kPressTime);
        QZ_SoundManager.Instance.PlayButtonClickClip();
    }

    void ResetToOriginalState()
    {
        Tween.StopAll(m_cardButton.Node, finish: true);
        m_cardButton.Node.Scale = Vector2.One;
    }

    void OnCardClicked()
    {
        // The event begins in more than three days or is over without a winner, so there is nothing to open.
        if (!IsAvailableToParticipate && !m_winnerDetailsHolder.Active)
        {
            QZ_SoundManager.Instance.PlayAudioClip(AudioClipHandler.ClickNegative);
            mCase.Node.Parent!.Shake(kShakeAngle, kShakeTime, turn: true);
        }
        else if (mGameEventEntryDetail is { eventEntry: { } entry })
            OnCardClickedAC?.Invoke(IsAvailableToParticipate, entry.Id, mGameEventEntryDetail.eventCustomData?.Map ?? (int)Protocol.Rooms.GameMap.NONE);
    }
}
