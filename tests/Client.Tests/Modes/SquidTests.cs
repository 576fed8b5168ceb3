using Engine;
using Protocol.Rooms;
using SR_MiniTasks.WagerGuess;
using Player = Protocol.Rooms.Player;
using WagerPlayer = SR_MiniTasks.WagerGuess.Player;
using WagerState = SR_MiniTasks.WagerGuess.GameState;

namespace Client.Tests;

public sealed class SquidTests
{
    [Fact]
    public void The_statuses_of_the_chosen_round_take_their_turns()
    {
        using var game = new TestGame();
        var chain = Content.Get<Template>("StatusChain")!.Make();
        var manager = chain.Get<SREventManager>()!;
        manager.ServerEvent.SquidGameModes.Add(new() { SquidGameMode = SquidGameType.MARBLES, GameState = [GameStatus.IN_PROGRESS, GameStatus.GAME_END] });
        App.Advance(1);
        Assert.Equal(["MARBLES"], Shown());
        App.Advance(5);
        Assert.Equal(["MARBLES", "In game handler"], Shown());
        App.Advance(5);
        Assert.Equal(["MARBLES", "In game handler", "Common GameEnd Handler"], Shown());

        IEnumerable<string> Shown() => chain.Children.Select(line => line.Get<Label>()!.Text).Where(text => text.Length > 0);
    }

    /// <summary>A phase lasts 16 s; a round counts when both have guessed, and after three of them nothing changes any more.</summary>
    [Fact]
    public void Bets_and_guesses_take_turns_for_three_rounds()
    {
        using var game = new TestGame();
        var wager = Content.Get<Template>("WagerGuess")!.Make().Get<WGGameManager>()!;
        wager.SetPlayerMarbleCount(10);
        wager.SetPlayerMarbleCount(4);
        Assert.All(wager.Node.GetAllBelow<WGPlayer>(), player => Assert.Equal(4, player.MarbleCount));
        var seen = new List<WagerState>();
        for (int phase = 0; phase < 5; phase++)
        {
            foreach (var player in Enum.GetValues<WagerPlayer>()) wager.SetPlayerState(player, SR_MiniTasks.WagerGuess.PlayerState.eGuessing);
            wager.Run(wager.StartTimer());
            App.Advance(16.5f);
            seen.Add(wager.CurrentGameState);
        }
        Assert.Equal([WagerState.eGuess, WagerState.eBet, WagerState.eGuess, WagerState.eGuess, WagerState.eGuess], seen);
    }

    /// <summary>On the island the stages stand far out, where one side of the world has all the players.</summary>
    [Theory]
    [InlineData("main_TW_Game_UI", -3, Direction.RIGHT)]
    [InlineData("main_TW_Game_UI", 3, Direction.LEFT)]
    [InlineData("main_RLGL_Game_UI", -3, Direction.RIGHT)]
    public void Everybody_looks_to_the_middle_wherever_the_stage_stands(string name, float aside, Direction expected)
    {
        using var game = new TestGame();
        var stage = Content.Get<Template>(name)!.Make();
        foreach (float x in new[] { -200f, 0, 200 })
        {
            stage.WorldPosition = new(x, 0);
            Assert.Equal(expected, stage.Get<SquidRound>()!.LooksFrom(new Player(), new(x + aside, 0)));
        }
    }
}
