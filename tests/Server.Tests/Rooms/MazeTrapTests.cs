using System.Numerics;
using Protocol.Rooms;
using Protocol.Rooms.Classic;
using Server.Rooms.Classic;
using Server.Rooms.Deduction;

namespace Server.Tests.Rooms;

public class MazeTrapTests
{
    [Fact]
    public void Only_a_devil_can_start_the_maze_and_its_last_player_is_ejected()
    {
        var staged = new Staged<MysteryMatch>(seed: 2, players: 8, GameMode.MURDER_MYSTERY, GameMap.MANSION, room => new MysteryMatch(room));
        MysteryMatch match = staged.Match;
        staged.Until(() => match.IsRunning && match.Maze.MayBegin);
        Suspect devil = match.Devils.First(), pumble = match.Pumbles.First();
        match.Maze.Begin(pumble);
        Assert.False(match.Maze.IsRunning);
        match.Maze.Begin(devil);
        Assert.Equal((true, false, false), (match.Maze.IsRunning, match.IsOpen, match.Sabotages.MayBegin));
        Suspect ghost = match.Pumbles.Last();
        // Only ghosts of players watch the race, not those of bots.
        ghost.Seat.IsBot = false;
        ghost.Die(DeadReason.KILLED, match.Now);

        staged.Until(() => match.Maze.HasStarted);
        Suspect[] racers = [.. match.Living];
        Assert.All(racers, racer => Assert.True(match.Maze.Has(racer)));
        // A dead player watches the race from inside the maze, and can't leave it.
        Assert.Equal((false, true), (match.Maze.Has(ghost), match.Maze.Layout!.Bounds.Contains(ghost.Place)));
        Assert.True(match.ReceiveMove(ghost.Seat, At(ghost.Place + new Vector2(0, 1.5f))));
        Assert.False(match.ReceiveMove(ghost.Seat, At(Vector2.Zero)));
        // A player who isn't at the finish can't have finished.
        match.Maze.Finish(pumble);
        Assert.Equal(0, match.Maze.FinishedAt(pumble));
        foreach (Suspect racer in racers[1..])
        {
            Assert.True(racers[0].IsPlaying);
            Staged<MysteryMatch>.Put(racer, match.Maze.Layout!.Finish.Middle);
            match.Maze.Finish(racer);
        }
        Assert.Equal(racers[0].Id, match.Maze.DecidedFor);
        Assert.Equal(DeadReason.EJECTED, racers[0].DeadReason);
        Assert.Equal(racers.Length - 1, match.Living.Count());

        // Everybody is back in the house, where the match goes on unless it is decided.
        staged.Until(() => !match.Maze.IsRunning);
        Assert.All(match.Living.Append(ghost), racer => Assert.True(match.Map.Bounds.Contains(racer.Place)));
        Assert.True(match.HasEnded || match.IsOpen);

        static Position At(Vector2 place) => new(place.X, place.Y, ventId: null, hiddenAtId: null, Direction.LEFT, (int)PlayerState.Idle);
    }

    [Fact]
    public void The_player_farthest_from_the_finish_is_ejected_when_the_time_in_the_maze_is_up()
    {
        var staged = new Staged<MysteryMatch>(seed: 3, players: 8, GameMode.MURDER_MYSTERY, GameMap.PRISON, room => new MysteryMatch(room));
        MysteryMatch match = staged.Match;
        // The devils have to wait for so long that they kill nobody.
        staged.Room.Settings.KillCoolDown = 10_000_000;
        StartRace();
        Suspect[] racers = [.. match.Living];
        Arrive(racers[0]);
        Vector2 start = racers[^1].Place;
        Vector2 nearer = match.Maze.Layout!.Finish.Middle + new Vector2(0, 4);
        staged.RepeatUntil(() => !match.Maze.HasStarted, () =>
        {
            foreach (Suspect racer in racers[1..^1]) Staged<MysteryMatch>.Put(racer, nearer);
            Staged<MysteryMatch>.Put(racers[^1], start);
        });
        Assert.Equal(racers[^1].Id, match.Maze.DecidedFor);

        // In the next race, nobody has finished yet.
        StartRace();
        Assert.Equal(0, match.Maze.FinishedAt(racers[0]));
        Arrive(racers[0]);

        // Until the maze is available, Begin does nothing.
        void StartRace() => staged.RepeatUntil(() => match.Maze.HasStarted, () => match.Maze.Begin(match.Devils.First()));

        void Arrive(Suspect racer)
        {
            Staged<MysteryMatch>.Put(racer, match.Maze.Layout!.Finish.Middle);
            match.Maze.Finish(racer);
            Assert.NotEqual(0, match.Maze.FinishedAt(racer));
        }
    }
}
