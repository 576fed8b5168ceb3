using System.Numerics;
using System.Text.Json.Nodes;
using Maps;
using Protocol.Rooms;

namespace Play;

/// <summary>Plays a battle royale with keys and mouse alone. Knows the map, but notices only opponents whom a player could see.</summary>
sealed class Survivor(PlayedGame game, MapLayout map)
{
    /// <summary>Seconds between two decisions.</summary>
    const float kTurnTime = 0.12f;

    /// <summary>Canvas units for one unit of the map.</summary>
    const float kCanvasUnits = 54;

    const float kShootingRange = 9, kSightRange = 16, kLootRange = 25;
    const int kMostWalkTurns = 1500, kMostMatchTurns = 6000, kTurnsPerItem = 60;
    const string kUseSuperWeapon = "key Q", kUseHealthPowerUp = "key 2", kReviveTeammate = "key F";

    /// <summary>Health below which the player uses a health power-up.</summary>
    const int kLowHealth = 600;

    readonly Legs mLegs = new(game, map);
    readonly Dictionary<Vector2, int> mTurnsSpent = [];

    public PlayedGame Game => game;
    public MapLayout Map => map;

    /// <summary>Waits until the match has begun and the loading screen is closed.</summary>
    public static async Task<Survivor> InMatch(PlayedGame game)
    {
        var state = await game.WaitForState(state =>
        {
            bool isLoading = state["screens"]!.AsArray().Any(shown => (string?)shown == "PumbleWarLoadingScreen");
            return (string?)state["room"]?["match"] == Statuses.PW_IN_MINIGAME && state["me"]?["place"] is not null && !isLoading;
        }, "a match that can be seen");
        return new Survivor(game, MapLayout.Load(Path.Combine(GameFolders.Content, "maps"), (string)state["room"]!["map"]!));
    }

    public static Vector2 Place(JsonNode? player) => Gunner.Point(player!["place"]);

    /// <summary>The player's position on the map.</summary>
    public async Task<Vector2> Where()
    {
        var state = await game.State();
        if (state["me"]?["place"] is null) throw game.NeverHappened("a place on the map", state);
        return Place(state["me"]);
    }

    /// <summary>Walks to the goal until the player stands there. On a busy machine the player may run past the goal, and then walks back.</summary>
    public async Task WalkTo(Vector2 goal, float within = 0.7f)
    {
        for (int turn = 0; ; turn++)
        {
            var me = await Where();
            if (turn == kMostWalkTurns) throw new TimeoutException($"The player stands at {me} and does not get to {goal}");
            if (Vector2.Distance(me, goal) <= within)
            {
                await mLegs.Stop();
                if (Vector2.Distance(await Where(), goal) <= within) return;
                continue;
            }
            await mLegs.StepTowards(me, goal);
            // Near the goal the steps are short, so that the player doesn't overshoot it.
            bool isClose = Vector2.Distance(me, goal) < 3;
            await Pass(isClose ? 0.03f : kTurnTime);
            if (isClose) await mLegs.Stop();
        }
    }

    /// <summary>Plays until the screen opens: avoids the storm, helps teammates, fights and collects loot.</summary>
    /// <returns>The state of the game once the screen is open.</returns>
    public async Task<JsonObject> PlayUntil(string screen)
    {
        for (int turn = 0; ; turn++)
        {
            var state = await game.State();
            if (state["screens"]!.AsArray().Any(shown => (string?)shown == screen)) return state;
            if (turn == kMostMatchTurns) throw new TimeoutException($"The match does not end: {state}");
            var me = state["me"];
            bool isPlaying = me?["place"] is not null && (bool?)me["out"] != true;
            if (isPlaying) await Act(state, me!, turn);
            else await mLegs.Stop();
            await Pass(kTurnTime);
        }
    }

    /// <summary>Positions of the visible nodes whose path ends with this text, below a node of the map.</summary>
    public async Task<List<Vector2>> Find(string below, string pathEnd)
    {
        var nodes = (await game.Do($"tree {below}"))["nodes"]!.AsArray();
        var found = nodes.Where(node => ((string)node!["path"]!).EndsWith(pathEnd, StringComparison.Ordinal));
        return [.. found.Select(node => new Vector2((float)node!["at"]![0]!, (float)node["at"]![1]!))];
    }

    /// <summary>
    /// Points the mouse in this direction from the player's figure, which stands in the middle of the window. The mouse stays well inside the window.
    /// </summary>
    /// <param name="button">"down" or "up" to press or release the mouse button as well.</param>
    public Task Aim(Vector2 way, string button = "")
    {
        var figure = new Vector2(960, 545);
        float x = figure.X + Math.Clamp(way.X, -9, 9) * kCanvasUnits;
        float y = figure.Y + Math.Clamp(way.Y, -6, 6) * kCanvasUnits;
        return game.Do(FormattableString.Invariant($"mouse {x:0} {y:0} {button}").TrimEnd());
    }

    async Task Act(JsonObject state, JsonNode self, int turn)
    {
        var me = Place(self);
        var others = state["players"]!.AsArray().Where(other => other!["place"] is not null && (bool?)other["out"] != true)
            .OrderBy(other => Vector2.Distance(Place(other), me)).ToList();
        var mates = others.FindAll(other => (string?)other!["squad"] == (string?)self["squad"]);
        var foe = others.Except(mates).FirstOrDefault(other => !(bool)other!["hidden"]! && Vector2.Distance(Place(other), me) < kSightRange);
        bool isInReach = foe is not null && Vector2.Distance(Place(foe), me) < kShootingRange && map.Obstacles.CanSee(me, Place(foe));
        var direction = foe is null ? Vector2.UnitX : Place(foe) - me;
        // The player clicks again and again: in every third turn, the mouse button is up.
        bool shoots = isInReach && turn % 3 > 0;
        await Aim(direction, shoots ? "down" : "up");
        // The keys for the super weapon and the health power-up are pressed every second or so at most, not in each turn.
        if (isInReach && turn % 12 == 0 && (float?)self["charge"] >= 1) await game.Do(kUseSuperWeapon);
        if ((int?)self["health"] < kLowHealth && turn % 8 == 0) await game.Do(kUseHealthPowerUp);
        if (state["screens"]!.AsArray().Any(shown => (string?)shown == "ReviveButtonPrompt")) await game.Do(kReviveTeammate);

        Vector2 goal = await ChooseGoal() ?? me;
        if (Vector2.Distance(goal, me) > 0.6f) await mLegs.StepTowards(me, goal);
        else await mLegs.Stop();

        async Task<Vector2?> ChooseGoal()
        {
            // A player who is down crawls to a teammate who can help.
            if ((bool)self["down"]!) return NearestMate(isDown: false);
            if (OutOfTheStorm(state, me) is { } shelter) return shelter;
            if (NearestMate(isDown: true) is { } fallen) return fallen;
            if (foe is not null) return isInReach ? me + Sideways(Place(foe) - me, turn) : Place(foe);
            if (await FindLoot(me) is not { } loot) return Middle(state);
            CountAttempt(loot, me);
            return loot;
        }

        Vector2? NearestMate(bool isDown) => mates.Find(mate => (bool)mate!["down"]! == isDown) is { } mate ? Place(mate) : null;
    }

    /// <summary>Returns a step of two units at a right angle to the direction. The side changes every eight turns.</summary>
    static Vector2 Sideways(Vector2 way, int turn)
    {
        if (way == Vector2.Zero) return way;
        int distance = turn / 8 % 2 == 0 ? 2 : -2;
        return Vector2.Normalize(new(way.Y, -way.X)) * distance;
    }

    /// <summary>The middle of the circle that the storm will spare next; null if there is none.</summary>
    static Vector2? Middle(JsonObject state) => state["room"]!["storm"] is { } storm ? Place(storm) : null;

    /// <summary>The middle of the circle that the storm will spare next; null if the player is already well inside, or if there is no storm.</summary>
    static Vector2? OutOfTheStorm(JsonObject state, Vector2 me)
    {
        if (state["room"]!["storm"] is not { } storm) return null;
        bool isInside = Vector2.Distance(Place(storm), me) <= 0.85f * (float)storm["radius"]!;
        return isInside ? null : Place(storm);
    }

    /// <summary>Finds the nearest loot, without items that the player has tried to get for too long; null if there is none.</summary>
    async Task<Vector2?> FindLoot(Vector2 me)
    {
        // A box is solid, so the player stops below it to open it.
        var boxes = (await Find("Boxes", "/Solid")).Select(box => box - Vector2.UnitY);
        // The models of power-ups hover up and down above their places. Rounded to half a unit, the place is the same each time.
        var gifts = (await Find("Gifts", "/Model")).Select(gift => new Vector2(gift.X, MathF.Round((gift.Y - 0.9f) * 2) / 2));
        var inRange = boxes.Concat(gifts).Where(item => Vector2.Distance(item, me) < kLootRange);
        foreach (var item in inRange.OrderBy(item => Vector2.Distance(item, me)))
        {
            bool hasGivenUp = mTurnsSpent.GetValueOrDefault(item) >= kTurnsPerItem;
            if (!hasGivenUp) return item;
        }
        return null;
    }

    /// <summary>Counts a turn in which the player tries to get the item.</summary>
    void CountAttempt(Vector2 item, Vector2 me)
    {
        // If the player already stands at the item and still hasn't got it, they give up sooner.
        bool isThere = Vector2.Distance(item, me) < 1;
        mTurnsSpent[item] = mTurnsSpent.GetValueOrDefault(item) + (isThere ? kTurnsPerItem / 5 : 1);
    }

    Task<JsonObject> Pass(float seconds) => game.Do(FormattableString.Invariant($"run {seconds}"));
}
