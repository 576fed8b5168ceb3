using System.Collections;
using Protocol.Rooms;
using QZ_MiniTasks;

namespace Client;

/// <summary>The end of a playground match: the winners with the others behind them, or the losers if nobody has won.</summary>
public sealed class SRRedGreenLightGameEndScreen : Component
{
    const float kStartDelay = 0.3f, kFadeTime = 0.5f, kNextPlayerDelay = 0.06f, kGreyDelay = 2, kGreyTime = 2;

    /// <summary>Seconds until the next player appears after a winner, who has faded in by then.</summary>
    const float kNextAfterWinnerDelay = 0.5f;

    static readonly Color sGrey = new(0.5f, 0.5f, 0.5f);

    /// <summary>
    /// Animations for the end of a match that nobody has won. One is picked at random, and all figures except ghosts begin with it. The name comes from other
    /// modes, in which winners play these animations.
    /// </summary>
    static readonly string[] pumbleWinAnim = ["wave_hand", "human_victory"];

    [Field] Image mWonBg = null!, mDefeatBg = null!;
    [Field] Sprite sprTWDefeatBg = null!;
    /// <summary>The doll, its guards and a tree, which are shown if nobody has won, except after the tug of war.</summary>
    [Field] List<Image> mScenery = [];
    [Field] FadeGroup mGameEndScreenCG = null!;
    /// <summary>The panel that shows the winners, and the one for a match that nobody has won.</summary>
    [Field] Node mImpostersPanel = null!, CrewmatesPanel = null!;
    [Field] List<SR_WinAnimReveal> mImposters = [];
    [Field] List<QZ_ImposterReveal> CrewmatesList = [];

    /// <param name="mDidDefeat">True if nobody has won.</param>
    /// <param name="winningPlayers">Ids of the winners; empty if everybody was eliminated.</param>
    /// <param name="Players">All players who stayed to the end.</param>
    public void InitializeSRGameEnd(bool mDidDefeat, List<string> winningPlayers, List<Player> Players, Action showHeaderDetails)
    {
        ResetUIElements();
        SetBgImage(isWin: !mDidDefeat);
        mImpostersPanel.Active = !mDidDefeat;
        CrewmatesPanel.Active = mDidDefeat;
        Run(InitUI(mDidDefeat, winningPlayers, Players, showHeaderDetails));
    }

    void ResetUIElements()
    {
        mGameEndScreenCG.Alpha = 0;
        foreach (var place in mImposters) place.Node.Active = false;
        foreach (var place in CrewmatesList) place.Node.Active = false;
    }

    void SetBgImage(bool isWin)
    {
        bool isTug = GameManager.GetInstance().GameData.Game is { CurrentSquidGame: SquidGameType.TUG_OF_WAR };
        mWonBg.Node.Active = isWin;
        mDefeatBg.Node.Active = !isWin;
        if (isTug) mDefeatBg.Sprite = sprTWDefeatBg;
        foreach (var thing in mScenery) thing.Node.Active = !isWin && !isTug;
    }

    IEnumerator InitUI(bool isLost, List<string> winners, List<Player> players, Action showHeaderDetails)
    {
        yield return Wait.Seconds(kStartDelay);
        yield return mGameEndScreenCG.FadeTo(1, kFadeTime);
        showHeaderDetails();
        yield return isLost ? PlayCrewmatesAnimation(players) : RevealImpostersOfTheMatch(winners, players);
    }

    /// <summary>Shows the winners in front, then the others, who cheer for them.</summary>
    IEnumerator RevealImpostersOfTheMatch(List<string> winners, List<Player> players)
    {
        var inOrder = players.OrderBy(RankOf);
        foreach (var (place, player) in mImposters.Zip(inOrder))
        {
            bool hasWon = winners.Contains(player.Id);
            place.ShowWinnerInGameEndScreenSRRedGreenLightMode(player, hasWon, onImposterRevealed: null);
            yield return Wait.Seconds(hasWon ? kNextAfterWinnerDelay : kNextPlayerDelay);
        }

        int RankOf(Player player)
        {
            int rank = winners.IndexOf(player.Id);
            return rank >= 0 ? rank : winners.Count;
        }
    }

    IEnumerator PlayCrewmatesAnimation(List<Player> players)
    {
        // Only players who are still in the game play these cheerful clips. Eliminated ones appear as ghosts.
        string start = pumbleWinAnim[App.Random.Next(pumbleWinAnim.Length)];
        foreach (var (place, player) in CrewmatesList.Zip(players.OrderByDescending(player => player.IsMe)))
        {
            place.ShowSRDefeatAnim(player, start, animationEndName: "idle_victory", onAnimComplete: null, shouldShowName: true);
            yield return Wait.Seconds(kNextPlayerDelay);
        }
        foreach (var thing in mScenery.Append(mDefeatBg)) thing.TintTo(sGrey, kGreyTime).After(kGreyDelay);
    }
}
