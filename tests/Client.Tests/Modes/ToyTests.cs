using System.Numerics;
using Arena;
using Engine;
using Quorrels.ZombieMode;

namespace Client.Tests;

/// <summary>How the toys of Zombie Mode hunt the hero, who stands at the origin in these tests.</summary>
public sealed class ToyTests
{
    /// <summary>Creates a toy whose behaviour tree only hunts.</summary>
    static Toy Hunter(Vector2 place, Node prey)
    {
        var toy = Content.Get<Template>("Toy")!.Make().Get<Toy>()!;
        toy.Node.WorldPosition = place;
        var tree = toy.Mind.Node.Get<BehaviorTree>()!;
        tree.Grow("""
            <Repeat>
              <Sequence><NodeSetPackLeader leader="$leader"/><ZombieFormationGroup leader="$leader" target="$hero" speed="$pace"/></Sequence>
            </Repeat>
            """, "test");
        tree.Set<Node?>("hero", prey);
        return toy;
    }

    [Fact]
    public void Toys_in_a_row_spread_out_and_reach_the_hero_even_if_their_leader_is_knocked_out()
    {
        using var game = new TestGame();
        var prey = new Node("Hero");
        Toy[] pack = [Hunter(new(14, 0), prey), Hunter(new(15.5f, 0), prey), Hunter(new(17, 0), prey)];
        App.Advance(3.5f);
        Assert.Equal(3, Assert.Single(FormationGroup.Packs).Size);
        Assert.InRange(pack[0].Node.WorldPosition.Y, -0.5f, 0.5f);
        Assert.True(pack[1].Node.WorldPosition.Y > 0.8f);
        Assert.True(pack[2].Node.WorldPosition.Y < -0.8f);

        pack[0].Health.Current = 0;
        App.Advance(5);
        Assert.Equal(2, Assert.Single(FormationGroup.Packs).Size);
        Assert.All(pack[1..], toy => Assert.InRange(toy.Node.WorldPosition.Length(), 0, 1.2f));
    }

    /// <summary>If all toys stood in one place, players couldn't tell them apart or aim at one of them.</summary>
    [Fact]
    public void A_dozen_toys_from_one_side_end_up_all_round_the_hero()
    {
        using var game = new TestGame();
        var prey = new Node("Hero");
        Toy[] crowd = [.. Enumerable.Range(0, 12).Select(i => Hunter(new(10 + i, i % 3), prey))];
        App.Advance(20);
        var places = crowd.Select(toy => toy.Node.WorldPosition).ToList();
        Assert.True(places.Min(DistanceToNext) > 1.1f, string.Join(" ", places));
        var middle = places.Aggregate(Vector2.Zero, (sum, place) => sum + place) / places.Count;
        Assert.InRange(middle.Length(), 0, 0.8f);

        float DistanceToNext(Vector2 place) => places.Where(other => other != place).Min(other => Vector2.Distance(place, other));
    }

    [Fact]
    public void A_toy_that_comes_from_behind_bites_at_the_heros_side_where_the_player_can_see_it()
    {
        using var game = new TestGame();
        var toy = Hunter(new(0, 6), new Node("Hero"));
        App.Advance(6);
        Assert.InRange(toy.Node.WorldPosition.Length(), 0, 1.2f);
        Assert.InRange(Math.Abs(toy.Node.WorldPosition.X), 0.6f, 1.2f);
    }

    [Fact]
    public void The_toy_prototype_follows_the_keys_keeps_its_aim_and_supports_no_paths()
    {
        using var game = new TestGame();
        var toy = new Node("Prototype").Add<ZombiePrototype>();
        toy.OnMoveInput(new(0, 2));
        toy.OnAimInput(new(-3, 0));
        // RotateTowards always reports that the toy has turned, but leaves the toy's aim as it is.
        Assert.True(new ZombieFormationGroup.ZombieAgent(toy.Node).RotateTowards(90));
        Assert.Equal((Vector2.UnitY, -Vector2.UnitX), (toy.CachedMoveInput, toy.CachedAimInput));
        Assert.Throws<NotSupportedException>(() => toy.GetHasPath());

        toy.MovementSpeedMultiplier = 4;
        App.Advance(0.1f);
        toy.MoveBasedOnCachedInput();
        Assert.Equal(new(0, 4 * Clock.Delta), toy.Position);

        // No key is down, so the toy stops, but keeps its aim.
        toy.Node.Add<ZombieInput>().zombieRef = toy;
        App.Advance(0.1f);
        Assert.Equal((Vector2.Zero, -Vector2.UnitX), (toy.CachedMoveInput, toy.CachedAimInput));
    }
}
