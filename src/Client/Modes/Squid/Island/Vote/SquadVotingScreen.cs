/*
 * Runs the vote for the next round, from showing a crown just won to the vote counts.
 * ShowSquadVotingScreen fills the players and cards, then either opens the vote at once or lets
 * ShowWinnerCrownAnimation open it when the crown lands. Taps on cards come back through
 * OnGameCardTapped and OnGameSelected, which sends the vote to the server. OnFrame runs the clock,
 * and room events tick off voters and switch to the results. mVotingTeam and mIsVoting are shared
 * by these steps and must be set before the rows are filled.
 */
using System.Globalization;
using Protocol.Rooms;
using static Client.QZ_UI_Screen_Strings;

namespace Client;

/// <summary>The vote for the next round. One squad chooses, and the other one watches.</summary>
public sealed class SquadVotingScreen : PopUp
{
    const float kFadeTime = 0.5f, kCrownDelay = 2, kPlayerSpacing = 216, kCardSpacing = 354, kRowWidth = 1760;

    [Field] Image m_gradientBgColor = null!;
    [Field] Color m_pumbleGradientBgClr, m_gaurdGradientBgClr, m_PumbleNameBgCOlor, m_GuardNameBgColor;
    [Field] Label m_votingTimeTxt = null!, m_votingTeamTxt = null!;
    [Field] Node m_PumbleVotingStatusHolder = null!, m_GaurdVotingStatusHolder = null!;
    [Field] Node mRibbon = null!, mPlayerRow = null!, mCardRow = null!;
    [Field] Template m_votingPlayerCardView = null!, m_gameCardView = null!;
    [Field] HeaderCrownInfo m_HeaderCrownInfo = null!;
    [Field]
    FadeGroup m_headerInfoCG = null!, m_votingPlayerInfoCG = null!, m_gameCardsInfoCG = null!, m_meetingCallerInfoCG = null!, m_meetingCrownGainInfoCG = null!;
    [Field] FlyingCrown mCrown = null!;
    [Field] Skeleton PlayerGraphic = null!;
    [Field] Sound m_votingBgMusic = null!;

    List<Squads.GameCardView> mCards = [];
    List<VotingPlayerView> mPlayers = [];
    PlayerRole mVotingTeam;
    /// <summary>
    /// False while the crown is being shown. It stays true after the vote has ended, so code that
    /// needs an open vote checks IsOver as well.
    /// </summary>
    bool mIsVoting;

    static GameManager Game => GameManager.GetInstance();
    static Game? Room => Game.GameData.Game;
    static SquidIslandData? Island => Room?.SquidIslandData;
    /// <summary>
    /// Also true when there is no room, so a false result guarantees that Room isn't null.
    /// </summary>
    static bool IsOver => Room is not { GameStatus: GameStatus.MEETING_VOTING };

    public static void Open() => UIManager.Instance.QueuePush(ScreenId.SquadVotingScreenId);

    public override void OnPush(Data data)
    {
        PushFinished();
        // Without island data, the squad that votes is unknown, so nothing is filled.
        if (Island is { } island) ShowSquadVotingScreen(island.VoteBy);
    }

    public override void OnPop() => PopFinished();

    /// <summary>
    /// Added and removed in pairs with OnDisabled, so a disabled screen gets no events and a screen
    /// enabled again doesn't handle them twice.
    /// </summary>
    protected override void OnEnabled() => Game.RaiseEvent += ListenToEvents;

    protected override void OnDisabled() => Game.RaiseEvent -= ListenToEvents;

    void ShowSquadVotingScreen(PlayerRole votingTeam)
    {
        mVotingTeam = votingTeam;
        bool isPumble = votingTeam == PlayerRole.PUMBLE;
        // The room already knows that the match ends after this meeting, so the ribbon and the
        // name of the voting squad are left out.
        bool isMatchDecided = Room?.NextStatus == GameStatus.GAME_END;
        // In longer matches, the squad that votes has just won a crown at the buzzer.
        bool hasCrown = Island is { MaxRounds: > 3 } && !IsOver;
        QZ_MiniTasks.QZ_SoundManager.Instance.PlayTune(m_votingBgMusic.Name);
        m_gradientBgColor.Color = isPumble ? m_pumbleGradientBgClr : m_gaurdGradientBgClr;
        SetVotingStatus(isMatchDecided, isPumble);
        FillPlayers(isPumble);
        // The vote opens only after the crown has been shown.
        mIsVoting = !hasCrown;
        // FillCards reads mIsVoting. With a crown to show, these cards can't be voted on yet and
        // are built again when it lands.
        FillCards();
        // Everything starts invisible, since the groups fade in at different times and some only
        // in one of the branches below.
        foreach (var part in new[] { m_headerInfoCG, m_votingPlayerInfoCG, m_gameCardsInfoCG, m_meetingCallerInfoCG, m_meetingCrownGainInfoCG }) part.Alpha = 0;
        m_headerInfoCG.FadeTo(1, kFadeTime);
        m_votingPlayerInfoCG.FadeTo(1, kFadeTime).After(kFadeTime);
        mCrown.Node.Active = false;
        if (hasCrown) ShowWinnerCrownAnimation(votingTeam, isMatchDecided);
        else
        {
            m_HeaderCrownInfo.SetCrownInfo();
            m_gameCardsInfoCG.FadeTo(1, kFadeTime).After(1);
        }
        // Covers a screen that opens after the vote has closed, when the status event may already
        // have passed.
        if (IsOver) ShowVotingResults();
    }

    void SetVotingStatus(bool isMatchDecided, bool isPumble)
    {
        m_votingTeamTxt.Text = isMatchDecided ? ""
            : string.Format(CultureInfo.InvariantCulture, TEAM_VOTE_STATUS, IslandQueries.NameOf(mVotingTeam)).ToUpperInvariant();
        mRibbon.Active = !isMatchDecided;
        m_PumbleVotingStatusHolder.Active = isPumble;
        m_GaurdVotingStatusHolder.Active = !isPumble;
    }

    void SetVotingInfoText(string text) => m_votingTimeTxt.Text = text;

    void FillPlayers(bool isPumble)
    {
        var voters = IslandQueries.GetSquadPlayerListFor(mVotingTeam);
        mPlayers = SquadRow.Fill<VotingPlayerView>(mPlayerRow, m_votingPlayerCardView, voters.Count, kPlayerSpacing, kRowWidth);
        // Cells and voters share the same index, because the row is made with one cell per voter.
        foreach (var (index, cell) in mPlayers.Index()) cell.InitializePlayerVotingView(voters[index], isPumble ? m_PumbleNameBgCOlor : m_GuardNameBgColor);
    }

    void FillCards()
    {
        bool isOpen = mIsVoting && !IsOver;
        // Only a member of the voting squad who isn't a spectator and hasn't voted may choose.
        // Everybody else sees the same cards without being able to vote.
        bool hasVote = IslandQueries.MySquad == mVotingTeam && Game.GameData.GetMyPlayer() is { IsSpectator: false, VotedFor: null or "" };
        bool canVote = isOpen && hasVote;
        var offered = Island?.GamesForVote ?? [];
        mCards = SquadRow.Fill<Squads.GameCardView>(mCardRow, m_gameCardView, offered.Count, kCardSpacing, kRowWidth);
        foreach (var (index, card) in mCards.Index())
        {
            // Keys count from one: the first card gets "1", the second "2".
            card.InitializeGameCardView(offered[index].Game, canVote, key: $"{index + 1}");
            card.OnCardTapped = OnGameCardTapped;
            card.OnGameSelected = OnGameSelected;
        }
    }

    /// <summary>Shows the crown that the squad has won at the buzzer, then opens the vote unless this crown has decided the match.</summary>
    void ShowWinnerCrownAnimation(PlayerRole squad, bool isMatchDecided)
    {
        const float infoDelay = 1;
        m_HeaderCrownInfo.SetPreviousCrownInfo(squad);
        SetMettingCalledByState(squad);
        m_meetingCallerInfoCG.FadeTo(1, kFadeTime).After(infoDelay);
        m_meetingCrownGainInfoCG.FadeTo(1, kFadeTime).After(infoDelay);
        // The crown starts after 1 + 0.5 + 2 = 3.5 seconds, which is 2 seconds after the caller
        // and crown groups have faded in.
        mCrown.Fly(squad, m_HeaderCrownInfo, delay: infoDelay + kFadeTime + kCrownDelay, landed: () =>
        {
            // The status is checked again because the vote can close while the crown is still on
            // its way.
            if (isMatchDecided || IsOver) return;
            mIsVoting = true;
            // Builds the cards anew, now that mIsVoting allows votes.
            FillCards();
            // m_meetingCrownGainInfoCG can stay: it only contains the crown, which has hidden itself.
            m_meetingCallerInfoCG.FadeTo(0, kFadeTime);
            m_gameCardsInfoCG.FadeTo(1, kFadeTime).After(kFadeTime);
        });
    }

    void SetMettingCalledByState(PlayerRole squad)
    {
        SetVotingInfoText(string.Format(CultureInfo.InvariantCulture, CROWN_WIN_INFO, IslandQueries.NameOf(squad)));
        // If the caller of the meeting isn't found in the room, the graphic is left as it is.
        if (Room?.FindPlayer(Room.MeetingCalledBy) is { } presser) PlayerGraphic.ShowPlain(presser, "buzzer", loop: false);
    }

    protected override void OnFrame()
    {
        if (!mIsVoting || IsOver) return;
        // Rounding up keeps 1 on the screen for the last fraction of a second, so 0.2 shows as 1
        // and 0 is reached only when the time is up.
        int remainingVotingTime = (int)MathF.Ceiling(Room!.TimeLeftForTimerType(TimerType.STATUS_CHANGE_IN) ?? 0);
        if (remainingVotingTime > 0)
        {
            SetVotingInfoText(string.Format(CultureInfo.InvariantCulture, VOTING_ENDS_IN, remainingVotingTime));
            return;
        }
        SetVotingInfoText(VOTING_RESULTS);
        // A choice that isn't confirmed yet is sent, too, since the room still accepts it for a moment.
        Chosen?.OnYesBtnClicked();
    }

    /// <summary>
    /// The card that was picked but not confirmed. OnGameCardTapped puts other picked cards back,
    /// so there is at most one to find.
    /// </summary>
    Squads.GameCardView? Chosen => mCards.Find(card => card.State == Squads.GameCardView.VoteState.ConfirmVote);

    void OnGameCardTapped(Squads.GameCardView tapped)
    {
        foreach (var card in mCards)
            if (card != tapped && card.State == Squads.GameCardView.VoteState.ConfirmVote) card.ShowActiveState();
    }

    void OnGameSelected(SquidGameType game)
    {
        Game.SFS.VoteForGame(game);
        // Each card gets the chosen game, not just the tapped one, so that all of them leave the
        // voting state together.
        foreach (var card in mCards) card.ShowVotedState(game);
    }

    void ShowVotingResults()
    {
        SetVotingInfoText(VOTING_RESULTS);
        // The cards may still be invisible if the status changed before the crown landed.
        m_gameCardsInfoCG.Alpha = 1;
        // Votes are looked up by game instead of by index, in the list as it is now. A game that
        // is no longer in it counts 0 votes.
        foreach (var card in mCards) card.ShowVotingResultState(Island?.GamesForVote?.Find(game => game.Game == card.GameID)?.Votes.Count ?? 0);
    }

    /// <summary>Chooses a random round, or confirms the choice. Called by the autopilot.</summary>
    public void VoteAutomatically()
    {
        // Takes two calls for one vote: the first clicks a random open card, and a later one
        // confirms it. With no open card, nothing happens.
        if (Chosen is { } chosen) chosen.OnYesBtnClicked();
        else if (mCards.FindAll(card => card.State == Squads.GameCardView.VoteState.ActiveVote) is { Count: > 0 } open)
            open[App.Random.Next(open.Count)].OnCardClicked();
    }

    void ListenToEvents(string name, CoreEvent? gameEvent)
    {
        // A voter without a cell in this row is ignored.
        if (gameEvent is PlayerVotedEvent voted) mPlayers.Find(cell => cell.mCurrentPlayer.Id == voted.Id)?.ShowVotedStatus(true);
        else if (gameEvent is GameStatusUpdatedEvent && Room is { GameStatus: GameStatus.MEETING_VOTING_RESULTS }) ShowVotingResults();
    }
}
