/*
 * Drives one card through the vote as a small state machine. A tap or the key moves it from
 * ActiveVote to ConfirmVote and reports OnCardTapped; Yes leads to Voted and reports
 * OnGameSelected, and No leads back. ShowStateFor is the place where the state changes, and it
 * derives the buttons, holders and highlight from it. The owner of the card sets the callbacks and
 * calls ShowVotedState and ShowVotingResultState to bring in what happened elsewhere.
 */
using System.Globalization;
using Protocol.Rooms;
using QZ_MiniTasks;

namespace Client.Squads;

/// <summary>The card of a round. In the vote, a tap selects the card, and the player then confirms the choice.</summary>
public sealed class GameCardView : Component
{
    /// <summary>
    /// VoteDisabled and None look alike on the card: both hide the four holders and the key, and
    /// disable the card button.
    /// </summary>
    public enum VoteState { ActiveVote, ConfirmVote, Voted, VoteDisabled, VotingResult, None }

    const float kBlinkTime = 0.5f;

    [Field] Image m_seasonEventIcon = null!, m_cardHighlighterImg = null!;
    [Field] Button m_cardBtn = null!, m_yesBtn = null!, m_noBtn = null!;
    [Field] Node m_voteBtnHolder = null!, m_confirmationHolder = null!, m_votedStateHolder = null!, m_votingResultStateHolder = null!;
    [Field] Label m_gameNameTxt = null!, m_voteCountTxt = null!;
    [Field] KeyCap mKey = null!;

    string mKeyName = "";
    Tween? mBlinkTween;

    /// <summary>Icon of each round; null if the round can't be played.</summary>
    readonly Dictionary<SquidGameType, Sprite?> m_gameIcons = Enum.GetValues<SquidGameType>().ToDictionary(round => round, IconOf);

    /// <summary>
    /// Called after Yes, whereas OnCardTapped already comes with the first tap, before the choice
    /// is confirmed.
    /// </summary>
    public Action<SquidGameType>? OnGameSelected { get; set; }
    public Action<GameCardView>? OnCardTapped { get; set; }
    public SquidGameType GameID { get; private set; }
    public VoteState State { get; private set; } = VoteState.None;

    static Sprite? IconOf(SquidGameType round) => SquidQueries.KindOf(round) is { } kind ? Content.Get<Sprite>(kind.Icon) : null;

    protected override void OnCreated()
    {
        m_cardBtn.Tapped += OnCardClicked;
        m_yesBtn.Tapped += OnYesBtnClicked;
        m_noBtn.Tapped += OnNoBtnClicked;
    }

    /// <param name="key">Key that selects the card; empty if none does.</param>
    public void InitializeGameCardView(SquidGameType game, bool canVote, string key = "")
    {
        GameID = game;
        mKeyName = key;
        m_gameNameTxt.Text = IslandQueries.GetGameNameFor(game);
        // A round without an icon leaves the previous picture in place.
        if (m_gameIcons[game] is { } icon) m_seasonEventIcon.Sprite = icon;
        mKey.Key = key;
        // Comes last because it reads mKeyName to decide whether the key is shown.
        ShowStateFor(canVote ? VoteState.ActiveVote : VoteState.VoteDisabled);
    }

    protected override void OnFrame()
    {
        // The key takes the same path as a tap, and does nothing while a choice is being
        // confirmed.
        if (mKeyName.Length > 0 && State == VoteState.ActiveVote && Keys.WentDown(mKeyName)) OnCardClicked();
    }

    public void ShowStateFor(VoteState state)
    {
        State = state;
        SetCardBtnInteractableState(state == VoteState.ActiveVote);
        m_voteBtnHolder.Active = state == VoteState.ActiveVote;
        m_confirmationHolder.Active = state == VoteState.ConfirmVote;
        m_votedStateHolder.Active = state == VoteState.Voted;
        m_votingResultStateHolder.Active = state == VoteState.VotingResult;
        mKey.Node.Active = state == VoteState.ActiveVote && mKeyName.Length > 0;
        // The highlight blinks during confirmation, stays steady after the vote and is off in the
        // other states.
        ShowCardHightLight(state is VoteState.Voted or VoteState.ConfirmVote, showAnim: state == VoteState.ConfirmVote);
    }

    void SetCardBtnInteractableState(bool canInteract) => m_cardBtn.Enabled = canInteract;

    public void ShowActiveState() => ShowStateFor(VoteState.ActiveVote);

    /// <summary>Disables the card if the player has voted for another one.</summary>
    public void ShowVotedState(SquidGameType game)
    {
        // The chosen card is left alone, as OnYesBtnClicked has already put it into Voted.
        if (game != GameID) ShowStateFor(VoteState.VoteDisabled);
    }

    public void ShowCardHightLight(bool show, bool showAnim)
    {
        // The blink loops endlessly and may stop at any transparency, so it is stopped first and
        // the alpha then reset to 1. Otherwise a steady highlight could stay faint.
        mBlinkTween?.Stop();
        m_cardHighlighterImg.Node.Active = show;
        m_cardHighlighterImg.Alpha = 1;
        mBlinkTween = showAnim ? m_cardHighlighterImg.FadeTo(0, kBlinkTime).Loop(times: -1, LoopKind.Back) : null;
    }

    public void ShowVotingResultState(int votesReceived)
    {
        // Three votes show "+3"; with none, the state None hides the count.
        ShowStateFor(votesReceived > 0 ? VoteState.VotingResult : VoteState.None);
        m_voteCountTxt.Text = string.Create(CultureInfo.InvariantCulture, $"+{votesReceived}");
        bool isGameSelected = GameManager.GetInstance().GameData.Game?.CurrentSquidGame == GameID;
        // Must follow ShowStateFor, which turns the highlight off in both result states. The round
        // that was picked blinks even if it got no votes.
        ShowCardHightLight(isGameSelected, showAnim: isGameSelected);
    }

    public void OnCardClicked()
    {
        // Needed because the key and outside callers get here without the card button, which is
        // disabled in other states.
        if (State != VoteState.ActiveVote) return;
        QZ_SoundManager.Instance.PlayBeside(AudioClipHandler.ClickDefault);
        ShowStateFor(VoteState.ConfirmVote);
        Safely.Call(OnCardTapped, this);
    }

    public void OnYesBtnClicked()
    {
        if (State != VoteState.ConfirmVote) return;
        QZ_SoundManager.Instance.PlayBeside(AudioClipHandler.ClickDefault);
        // The state changes before the callback, so a listener that updates all cards already
        // finds this one in Voted.
        ShowStateFor(VoteState.Voted);
        Safely.Call(OnGameSelected, GameID);
    }

    void OnNoBtnClicked()
    {
        QZ_SoundManager.Instance.PlayBeside(AudioClipHandler.ClickDefault);
        // Goes back without a callback, so listeners aren't told that the choice was dropped.
        ShowActiveState();
    }
}
