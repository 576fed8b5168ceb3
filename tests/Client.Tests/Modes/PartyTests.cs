/*
 * Checks single rules of the party games, such as ranks, messages, places and drawing order,
 * without opening a scene or writing a journal. Each test first creates a TestGame, because
 * templates and the game manager are used after that, and disposes of it at the end. Tests that
 * need a room build a small State with Add and With and hand it to the game manager; the others
 * work on a template alone. The cache of the state isn't computed here, so tests that depend on it
 * fill in the actors themselves.
 */
using System.Numerics;
using Engine;
using Protocol.Rooms;

namespace Client.Tests;

public sealed class PartyTests
{
    [Fact]
    public void A_squad_whose_last_player_leaves_is_announced_as_wiped_out_once()
    {
        using var game = new TestGame();
        var room = new State();
        var players = new[] { "Ann", "Bob", "Cat" }.Select(name => Add(room, Types.PLAYER, name)).ToList();
        // Bob is out but still belongs to the squad, so Ann is the last of the Frogs who plays.
        // The squad must count as wiped out although Bob remains in its list.
        With(players[1], Types.ELIMINATED, new EliminatedComp { Eliminated = true });
        room.Cache = new() { GameActor = Add(room, Types.GAME, "game") };
        With(room.Cache.GameActor, Types.DEVILS_PLAYGROUND, new DevilsPlayground { SquadIds = ["sG", "sO"] });
        var frogs = With(Add(room, Types.SQUAD, "sG"), Types.SQUAD_COMP, new Squad { AnimalName = "Frogs", Players = ["Ann", "Bob"] });
        With(Add(room, Types.SQUAD, "sO"), Types.SQUAD_COMP, new Squad { AnimalName = "Foxes", Players = ["Cat"] });
        GameManager.GetInstance().GameData.State = room;
        var hud = Content.Get<Template>("PartyHud")!.Make();
        var banner = hud.Find("BannerText")!.Get<Label>()!;
        // PartyMessages is used without an instance, so what it remembers could come from another
        // test.
        PartyMessages.BeginAnew();

        UpdateBanner();
        Assert.DoesNotContain("Frogs", banner.Text);
        // The object is the one in the room, since With returns what it stored. Ann must leave
        // both the squad's list and the actors.
        frogs.Players = ["Bob"];
        frogs.LeftPlayers = ["Ann"];
        room.Actors[Types.PLAYER].Remove("Ann");
        UpdateBanner();
        Assert.Contains("Frogs", banner.Text);
        // The next update must not announce the same squad again.
        banner.Text = "";
        // The text was cleared, so if it is still empty after this update, nothing was announced
        // again.
        UpdateBanner();
        Assert.Equal("", banner.Text);

        static void UpdateBanner()
        {
            PartyMessages.CalculateSquadWipeOutMsg();
            App.Advance(0.1f);
        }
    }

    [Fact]
    public void A_squad_without_players_never_leads_whatever_its_score()
    {
        using var game = new TestGame();
        var room = new State();
        room.Cache = new() { GameActor = Add(room, Types.GAME, "game") };
        With(room.Cache.GameActor, Types.DEVILS_PLAYGROUND, new DevilsPlayground { SquadIds = ["sG", "sO", "sB"] });
        // The empty squad has by far the highest score, 9 against 3 and 1. Sorting by score alone
        // would put sG first, but it has to come last, behind sB and sO.
        foreach (var (id, score, isHere) in new[] { ("sG", 9, false), ("sO", 1, true), ("sB", 3, true) })
        {
            var squad = Add(room, Types.SQUAD, id);
            With(squad, Types.SQUAD_COMP, new Squad { Players = isHere ? ["Ann"] : [], LeftPlayers = isHere ? [] : ["Bob"] });
            With(squad, Types.SCORE, new ScoreComp { Score = score });
        }
        GameManager.GetInstance().GameData.State = room;

        Assert.Equal(["sB", "sO", "sG"], PartyRoom.GetAllSquadsScoreData().Select(squad => squad.SquadId));
        Assert.Equal("sB", room.GetLeadingSquadActor()?.Id);
    }

    /// <summary>
    /// The scores are 9, 9, 4 and 4. The first squad with 9 is the winner and the other one is
    /// second in spite of the tie. The two with 4 share rank 3.
    /// </summary>
    [Theory]
    [InlineData("sP", "")]
    [InlineData("sG", "YOUR SQUAD RANKED #2")]
    [InlineData("sO", "YOUR SQUAD RANKED #3")]
    [InlineData("sB", "YOUR SQUAD RANKED #3")]
    public void Squads_with_equal_scores_below_the_winner_have_the_same_rank(string mySquad, string expected)
    {
        using var game = new TestGame();
        var room = new State();
        room.Cache = new() { GameActor = Add(room, Types.GAME, "game"), MyPlayerActor = Add(room, Types.PLAYER, "Ann") };
        With(room.Cache.GameActor, Types.DEVILS_PLAYGROUND, new DevilsPlayground { SquadIds = ["sP", "sG", "sO", "sB"] });
        With(room.Cache.MyPlayerActor, Types.PLAYER_IDS, new PlayerIds { SquadId = mySquad });
        foreach (var (id, score) in new[] { ("sP", 9), ("sG", 9), ("sO", 4), ("sB", 4) })
        {
            With(Add(room, Types.SQUAD, id), Types.SQUAD_COMP, new Squad { Players = ["Ann"] });
            With(room.FindOne(Types.SQUAD, id)!, Types.SCORE, new ScoreComp { Score = score });
        }
        GameManager.GetInstance().GameData.State = room;

        Assert.Equal(expected, new PartyFamily().GameEnd.Reason);
    }

    [Fact]
    public void A_name_beside_the_feet_is_drawn_above_other_figures()
    {
        using var game = new TestGame();
        var mate = Content.Get<Template>("PartyPlayer")!.Make().Get<DPGPlayerController>()!;
        mate.NameOffset = 0.8f;
        Assert.True(Order("Name") > Order("Avatar"));

        // Compares the sort orders of two parts of one figure. Other figures come from the same
        // template, so a name above its own avatar is meant to be above theirs, too.
        int Order(string part) => mate.Node.Find(part)!.Get<Graphic>()!.SortOrder;
    }

    [Fact]
    public void Sixteen_players_around_the_bomb_do_not_cover_each_others_faces()
    {
        // A face counts as covered if another player is nearer than both limits. At 0.5 to the
        // side and 1 up it is covered, at 0.7 to the side it isn't, whatever the height.
        const float chinHeight = 1.3f, figureWidth = 0.7f;
        using var game = new TestGame();
        var room = new State();
        GameManager.GetInstance().GameData.State = room;
        foreach (int i in Enumerable.Range(0, 16)) With(Add(room, Types.PLAYER, $"{i}"), Types.PASSTHEBOMB, new PassTheBombComp { PositionIndex = i });
        // A player without a place makes this throw, so the test fails then as well.
        Vector2[] places = [.. room.Players().Select(player => PassTheBomb.PlayerSpawnPositionHandler.GetPlayerSpawnPositionFor(player)!.Value)];
        Assert.All(places, one => Assert.DoesNotContain(places, other => other != one && IsFaceCovered(one, other)));

        static bool IsFaceCovered(Vector2 one, Vector2 other) =>
            MathF.Abs(other.X - one.X) < figureWidth && MathF.Abs(other.Y - one.Y) < chinHeight;
    }

    [Fact]
    public void Messages_about_eliminated_players_never_cover_each_other()
    {
        using var game = new TestGame();
        var hud = Content.Get<Template>("PartyHud")!.Make();
        int most = 0;
        // The 90 steps of a tenth of a second make nine seconds. The last message appears after
        // four and is gone before eight, so its end is seen, too.
        for (int i = 0; i < 90; i++)
        {
            // Three messages appear two seconds apart. Each stays longer than that, but less than four seconds.
            if (i is 0 or 20 or 40) SquadEliminateUpdateManager.Instance!.ShowStatus(new Actor { Type = Types.PLAYER, Id = new($"{i}") });
            App.Advance(0.1f);
            float[] lines = [.. hud.GetAllBelow<SquadEliminatedUpdates>().Select(line => line.Rect.Position.Y)];
            // Distinct keeps the order and drops repeated heights, so the two are equal only if no
            // messages share a line.
            Assert.Equal(lines.Distinct(), lines);
            most = Math.Max(most, lines.Length);
        }
        // The first message is gone when the third appears, so there are never three. Reaching two
        // proves that messages did overlap in time, without which the check above would mean
        // little.
        Assert.Equal(2, most);
    }

    [Theory]
    [InlineData(0.35f)]
    [InlineData(0.5f)]
    [InlineData(0.75f)]
    public void The_announcement_of_a_round_does_not_cover_the_player(float height)
    {
        using var game = new TestGame();
        var announcement = Content.Get<Template>("RoundPopUpScreen")!.Make().Get<RoundPopUpScreen>()!;
        announcement.OnSetup();
        announcement.OnRefresh(new() { ["msg"] = "ROUND 1", ["sub"] = "", ["time"] = 5f });
        App.Advance(1);
        Vector2 feet = new(Engine.Screen.Size.X / 2, Engine.Screen.Size.Y * height);
        // The box stands on the feet, is 80 wide and centred on them, and reaches 160 up.
        Box me = new(feet.X - 40, feet.Y, 80, 160);
        announcement.KeepClearOf(me);
        Assert.False(announcement.Node.Find("Paper")!.Rect!.Box.Overlaps(me));
    }

    /// <summary>
    /// The room has the player at the origin, while the figure stands two units away. Only a report
    /// from the room may pull it back, not the mere lack of reports.
    /// </summary>
    [Fact]
    public void A_player_running_from_the_lava_is_moved_back_by_the_room_but_not_by_a_slow_connection()
    {
        using var game = new TestGame();
        var room = new State();
        room.Cache = new() { GameActor = Add(room, Types.GAME, "game") };
        With(room.Cache.GameActor, Types.DEVILS_PLAYGROUND, new DevilsPlayground { CurrentMiniGame = DPGGameManager.FloorIsLavaId });
        With(room.Cache.GameActor, Types.STATUS, new Status { CurrentStatus = Statuses.DPG_IN_MINIGAME }, Ids.DPG_STATUS);
        With(Add(room, Types.PLAYER, "Ann"), Types.POSITION, new Protocol.Rooms.Acs.Position());
        GameManager.GetInstance().GameData.State = room;
        var me = Content.Get<Template>("PartyPlayer")!.Make().Get<DPGPlayerController>()!;
        me.PlayerId = "Ann";
        me.mainPlayer = true;
        me.Node.WorldPosition = new(2, 0);

        // For two seconds, the room sends nothing.
        for (int i = 0; i < 20; i++) me.UpdatePosition(0.1f);
        Assert.Equal(new(2, 0), me.Node.WorldPosition);
        // Then it sends the old position of the player again and again.
        for (int i = 0; i < 10; i++)
        {
            // Takes in the room's position, which the first loop leaves out. Ten such reports
            // within one second must bring the figure back exactly.
            me.UpdatePlayerPosition();
            me.UpdatePosition(0.1f);
        }
        Assert.Equal(new(0, 0), me.Node.WorldPosition);
    }

    /// <summary>
    /// Creates the table for the type when its first actor arrives. An actor with the same type and
    /// id would be replaced.
    /// </summary>
    static Actor Add(State room, string type, string id)
    {
        var actor = new Actor { Type = type, Id = new(id) };
        if (!room.Actors.TryGetValue(type, out var known)) room.Actors[type] = known = [];
        known[id] = actor;
        return actor;
    }

    /// <summary>
    /// Stores the data under the actor's own id unless another is given. It replaces all components
    /// of that type, so an actor can have only one of each type here. The returned object is the
    /// stored one, and later changes to it show in the room.
    /// </summary>
    static T With<T>(Actor actor, string type, T data, string? id = null) where T : CompData
    {
        actor.Comps[type] = new() { [id ?? actor.Id] = new() { Type = type, Id = id ?? actor.Id, Data = data } };
        return data;
    }
}
