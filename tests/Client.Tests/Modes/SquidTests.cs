using Engine;
using Protocol.Rooms;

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
}
