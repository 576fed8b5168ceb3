using System.Globalization;
using System.Numerics;
using System.Text.Json.Nodes;

namespace Play;

/// <summary>Plays the tutorials step by step, with joysticks and keys.</summary>
/// <param name="isClumsy">True to begin steps with a mistake, and to check that the tutorial doesn't go on then.</param>
sealed class Pupil(PlayedGame game, bool isClumsy = false)
{
    /// <summary>Distance from a toy within which the player throws, shoots or fights.</summary>
    const float kThrowRange = 7.8f, kShootingRange = 7, kFightingRange = 4;

    /// <summary>Distance that a grenade flies if the joystick is moved all the way.</summary>
    const float kLongestThrow = 10;

    /// <summary>Least share of the way that the joystick is moved. In the dead zone around its centre, it throws nothing.</summary>
    const float kWeakestThrow = 0.3f;

    /// <summary>Share of the way that the joystick is moved for a throw in the wrong direction.</summary>
    const float kWrongThrow = 0.7f;

    const float kGoalRadius = 4, kTurnTime = 0.15f;

    /// <summary>Number of looks at a step, a fifth of a second apart, after which the player counts as stuck.</summary>
    const int kMostLooks = 400;

    /// <summary>Ending of a command that moves a joystick, to release the joystick afterwards.</summary>
    const string kRelease = " release";

    static readonly string[] sWalkingSteps = ["TEACH_MOVEMENT", "HEALTH_DROP", "PICKUP_GRENADE",
        "NOW_COME_FIND_ME", "R_PICKUP_GRENADE", "TALK_ABOUT_AMMO_BARS_A", "PROMPT_POWERUP_PICKUP"];
    static readonly string[] sShootingSteps = ["TEACH_MANUAL_AIM", "HEALTH_APPLIED", "TIME_TO_END_BATTLE",
        "TIME_TO_FINISHED", "R_TEACH_MANUAL_SHOOTING", "TEACH_MANUAL_SHOOTING", "TEACH_AUTO_AIM"];

    /// <summary>Plays the tutorial until it ends, a screen opens, or the step <paramref name="until"/> begins.</summary>
    /// <returns>The steps that the player has reached.</returns>
    public async Task<List<string>> Learn(string until = "")
    {
        var steps = new List<string>();
        var state = await game.WaitForState(state => state["step"] is not null && state["screens"] is JsonArray { Count: 0 });
        int looks = 0;
        while (state["step"] is { } current && state["screens"] is JsonArray { Count: 0 })
        {
            string step = (string)current!;
            if (steps.LastOrDefault() != step)
            {
                steps.Add(step);
                looks = 0;
                await Try("stick move 0 0");
                if (step == until) break;
                bool hasFumbled = isClumsy && await Fumble(step);
                if (hasFumbled)
                {
                    // The tutorial must not have gone on.
                    state = await game.State();
                    Assert.Equal(step, (string?)state["step"]);
                }
            }
            if (looks > kMostLooks) throw new TimeoutException($"stuck in {step}: {state}\n{game.Log}");
            looks++;
            await Do(step, state);
            await game.Do("run 0.2");
            state = await game.State();
        }
        return steps;
    }

    /// <summary>Fights toys in the arena until a screen opens. Returns the name of the screen, or an empty text if none has opened in time.</summary>
    /// <param name="isBrave">True to shoot at the toys, false only to walk up to them.</param>
    public async Task<string> Fight(float seconds, bool isBrave)
    {
        var state = await game.WaitForState(state => state["screens"] is JsonArray { Count: 0 } && state["toys"] is JsonArray { Count: > 0 });
        for (int turn = 0; turn < seconds / kTurnTime; turn++)
        {
            if (state["screens"]!.AsArray() is [{ } end, ..]) return (string)end!;
            if (state["toys"]!.AsArray() is [{ } first, ..])
            {
                var wayToToy = Place(first["place"]) - Place(state["me"]!["place"]);
                await Hold("move", wayToToy.Length() > kFightingRange ? wayToToy : Vector2.Zero);
                if (isBrave) await Shoot(wayToToy);
            }
            await game.Do(FormattableString.Invariant($"run {kTurnTime}"));
            state = await game.State();
        }
        return "";
    }

    /// <summary>Does what the step asks for.</summary>
    async Task Do(string step, JsonObject state)
    {
        if (sWalkingSteps.Contains(step) && state["way"] is { } way)
        {
            await Hold("move", Place(way));
            return;
        }
        var me = Place(state["me"]!["place"]);
        var wayToToy = state["toys"]!.AsArray().Count > 0 ? Place(state["toys"]![0]!["place"]) - me : Vector2.Zero;
        if (sShootingSteps.Contains(step) && wayToToy != Vector2.Zero)
        {
            await Hold("move", wayToToy.Length() > kShootingRange ? wayToToy : Vector2.Zero);
            await Shoot(wayToToy);
            return;
        }
        switch (step)
        {
            case "HEALTH_COLLECT" or "TAP_ON_POWERUP_BUTTON": await Try("key E"); break;
            case "HOLD_DRAG_GRENADE_BUTTON" when isClumsy && wayToToy != Vector2.Zero:
                // After a miss, the tutorial must hand over another grenade.
                await Hold("move", Vector2.Zero);
                await Throw(-Vector2.UnitX * kWrongThrow);
                break;
            case "HOLD_DRAG_GRENADE_BUTTON" or "RELEASE_TO_THROW_GRENADE" or "GOOD_JOB"
                or "R_HOLD_DRAG_GRENADE_BUTTON" or "R_RELEASE_TO_THROW_GRENADE" when wayToToy != Vector2.Zero:
                if (wayToToy.Length() > kThrowRange)
                {
                    await Hold("move", wayToToy);
                    break;
                }
                await Hold("move", Vector2.Zero);
                // The further the joystick is moved, the further the grenade flies.
                float strength = MathF.Max(kWeakestThrow, wayToToy.Length() / kLongestThrow);
                await Throw(Vector2.Normalize(wayToToy) * strength);
                break;
            case "TAP_TO_SWITCH_SUPER_WEAPON": await Try("key Q"); break;
        }
    }

    /// <summary>Does the wrong thing for the step.</summary>
    /// <returns>True if the player did something wrong, so that the tutorial must still be at this step.</returns>
    async Task<bool> Fumble(string step)
    {
        switch (step)
        {
            case var _ when sWalkingSteps.Contains(step):
                var state = await game.WaitForState(state => state["goal"] is not null || (string?)state["step"] != step);
                if (state["goal"] is not { } goal) return false;
                var wayFromGoal = Place(state["me"]!["place"]) - Place(goal);
                // The player may already be at the goal.
                if (wayFromGoal.Length() < kGoalRadius) return false;
                await Hold("move", wayFromGoal);
                break;
            case "TIME_TO_END_BATTLE":
                // Once all toys are knocked out, another one must come.
                await game.Do("topple");
                await game.WaitForState(state => state["toys"] is JsonArray { Count: 1 });
                break;
            case "TEACH_MANUAL_AIM" or "HEALTH_APPLIED" or "TIME_TO_FINISHED" or "R_TEACH_MANUAL_SHOOTING" or "TEACH_AUTO_AIM":
                int toys = await CountToys();
                await Hold("aim", -Vector2.UnitX);
                await game.Do("run 4");
                await Release("aim", -Vector2.UnitX);
                await game.Do("run 1");
                // A toy may have walked into the shot.
                return await CountToys() == toys;
            case "GOOD_JOB":
                // Two seconds after a throw, the tutorial hands over the next grenade.
                await game.Do("run 2.5");
                await Throw(-Vector2.UnitX);
                break;
            case "HEALTH_COLLECT" or "TAP_ON_POWERUP_BUTTON" or "HOLD_DRAG_GRENADE_BUTTON":
                await Try("key Q");
                break;
            case "TAP_TO_SWITCH_SUPER_WEAPON":
                await Try("key E");
                break;
            default: return false;
        }
        await game.Do("run 1");
        await Try("stick move 0 0");
        return true;
    }

    async Task<int> CountToys() => (await game.State())["toys"]!.AsArray().Count;

    async Task Shoot(Vector2 way)
    {
        await Hold("aim", way);
        await Release("aim", way);
    }

    async Task Throw(Vector2 way)
    {
        await Try(Line("throw", way));
        await game.Do("run 0.4");
        await Try(Line("throw", way) + kRelease);
        await game.Do("run 1");
    }

    /// <summary>Moves a joystick all the way in a direction, or to its centre if there is none.</summary>
    Task Hold(string stick, Vector2 way) => Try(Line(stick, DirectionOf(way)));

    /// <summary>Lets go of a joystick that is moved all the way in a direction.</summary>
    Task Release(string stick, Vector2 way) => Try(Line(stick, DirectionOf(way)) + kRelease);

    static Vector2 DirectionOf(Vector2 way) => way == Vector2.Zero ? way : Vector2.Normalize(way);

    static string Line(string stick, Vector2 way) => string.Create(CultureInfo.InvariantCulture, $"stick {stick} {way.X:0.00} {way.Y:0.00}");

    /// <summary>Runs a command. The control that it needs may have gone meanwhile.</summary>
    async Task Try(string command)
    {
        try { await game.Do(command); }
        catch (InvalidOperationException) { }
    }

    static Vector2 Place(JsonNode? node) => new((float)node![0]!, (float)node[1]!);
}
