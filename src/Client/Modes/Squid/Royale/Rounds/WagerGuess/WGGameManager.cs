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

    /// <summary>Begins to bet or to guess. The states of the two players decide whose <see cref="WGPlayer.HasGuessed"/> changes.</summary>
    public void SetGameState(GameState state)
    {
        CurrentGameState = state;
        var states = (Player_1.myState, Player_2.myState);
        if (state == GameState.eGuess)
        {
            // The player who has bet counts as having guessed.
            if (states is (PlayerState.eWaging, PlayerState.eHiding)) Player_1.HasGuessed = true;
            else if (states is (PlayerState.eHiding, PlayerState.eWaging)) Player_2.HasGuessed = true;
        }
        else
        {
            // The player who waited while the other one guessed is next. At the beginning, it is player 1.
            if (states is (PlayerState.eNone or PlayerState.eWaiting, PlayerState.eGuessing or PlayerState.eNone)) Player_1.HasGuessed = false;
            else if (states is (PlayerState.eGuessing, PlayerState.eWaiting)) Player_2.HasGuessed = false;
        }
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
