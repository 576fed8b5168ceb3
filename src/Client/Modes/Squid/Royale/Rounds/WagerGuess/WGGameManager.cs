using System.Collections;

namespace SR_MiniTasks.WagerGuess;

public enum GameState
{
    eBet,
    eGuess,
}

public enum PlayerState
{
    eNone,
    eWaging,
    eHiding,
    eGuessing,
    eWaiting,
}

public enum Player
{
    ePlayer_1,
    ePlayer_2,
}

/// <summary>An unfinished marble game for two players, who bet and guess in turns. Nothing starts it yet.</summary>
public sealed class WGGameManager : Component
{
    const int kSecondsToThink = 15, MaxRoundCount = 3;

    [Field] WGPlayer Player_1 = null!, Player_2 = null!;
    [Field] WGMarbleManager mMarbleManager = null!;

    int roundTimer;
    int roundCount;

    public GameState CurrentGameState { get; private set; }

    protected override void OnEnabled()
    {
        roundTimer = kSecondsToThink;
        SetGameState(GameState.eBet);
        Player_1.Initialize(PlayerState.eNone);
        Player_2.Initialize(PlayerState.eNone);
    }

    /// <summary>Switches the game to betting or guessing. The states of the two players decide whose <see cref="WGPlayer.HasGuessed"/> is updated.</summary>
    public void SetGameState(GameState state)
    {
        CurrentGameState = state;
        if (state == GameState.eGuess) MarkBettor();
        else ResetNextPlayer();
    }

    /// <summary>Sets <see cref="WGPlayer.HasGuessed"/> for the player who has bet while the other one hid marbles.</summary>
    void MarkBettor()
    {
        if (Player_1.myState == PlayerState.eWaging && Player_2.myState == PlayerState.eHiding) Player_1.HasGuessed = true;
        else if (Player_1.myState == PlayerState.eHiding && Player_2.myState == PlayerState.eWaging) Player_2.HasGuessed = true;
    }

    /// <summary>The player who waited while the other one guessed is next, and hasn't guessed yet.</summary>
    void ResetNextPlayer()
    {
        // At the beginning, the players have no state yet. Then player 1 is next.
        bool hasPlayer1Waited = Player_1.myState is PlayerState.eWaiting or PlayerState.eNone;
        bool hasPlayer2Guessed = Player_2.myState is PlayerState.eGuessing or PlayerState.eNone;
        bool isPlayer1Next = hasPlayer1Waited && hasPlayer2Guessed;
        bool isPlayer2Next = Player_1.myState == PlayerState.eGuessing && Player_2.myState == PlayerState.eWaiting;
        if (isPlayer1Next) Player_1.HasGuessed = false;
        else if (isPlayer2Next) Player_2.HasGuessed = false;
    }

    public void SetPlayerState(Player player, PlayerState playerState) => (player == Player.ePlayer_1 ? Player_1 : Player_2).SetMyState(playerState);

    public void SetPlayerMarbleCount(int count)
    {
        mMarbleManager.Deal(Player_1, count);
        mMarbleManager.Deal(Player_2, count);
    }

    /// <summary>Waits until the time to think is over, then changes between betting and guessing, unless all rounds are over.</summary>
    public IEnumerator StartTimer()
    {
        // The timer also stays at 0 for a second.
        for (int left = roundTimer; left >= 0; left--) yield return Wait.Seconds(1);
        if (roundCount == MaxRoundCount) yield break;
        if (Player_1.HasGuessed && Player_2.HasGuessed) roundCount++;
        SetGameState(CurrentGameState == GameState.eGuess ? GameState.eBet : GameState.eGuess);
    }
}
