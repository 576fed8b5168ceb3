using System.Globalization;
using System.Numerics;
using System.Text.Json.Nodes;

namespace Play;

/// <summary>Somebody who does what the coach says, with the sticks and keys that everybody has.</summary>
sealed class Pupil(PlayedGame game)
{
    const float kThrow = 7.8f, kNear = 7, kTurn = 0.15f;

    /// <summary>Until something other than the lesson is in front.</summary>
    /// <returns>The steps that he went through.</returns>
    public async Task<List<string>> Learn(float seconds)
    {
        var steps = new List<string>();
        // from here, since a busy machine may have taken long to start
        double end = (double)(await game.State())["time"]! + seconds;
        for (var state = await game.State(); state["step"] is not null || steps.Count == 0; state = await game.State())
        {
            if (state["screens"]!.AsArray().Count > 0 && steps.Count > 0) break;
            if ((double)state["time"]! > end) throw new TimeoutException($"stuck in {steps.LastOrDefault()}: {state}");
            if (state["step"] is { } now && steps.LastOrDefault() != (string?)now)
            {
                steps.Add((string)now!);
                await Try("stick move 0 0");
            }
            if (state["me"] is not null) await Do(steps[^1], state);
            await game.Do("run 0.2");
        }
        return steps;
    }

    /// <summary>Fights toys in the arena until a screen ends it.</summary>
    /// <param name="isBrave">Shoots back.</param>
    public async Task<string> Fight(float seconds, bool isBrave)
    {
        var state = await game.WaitForState(state => state["screens"] is JsonArray { Count: 0 } && state["toys"] is JsonArray { Count: > 0 });
        for (int turn = 0; turn < seconds / kTurn; turn++, state = await game.State())
        {
            if (state["screens"]!.AsArray() is [{ } end, ..]) return (string)end!;
            if (state["toys"]!.AsArray() is [{ } first, ..])
            {
                var toy = Place(first["place"]) - Place(state["me"]!["place"]);
                await Hold("move", toy.Length() > 4 ? toy : Vector2.Zero);
                if (isBrave) await Hold("aim", toy);
                if (isBrave) await Hold("aim", toy, " release");
            }
            await game.Do(FormattableString.Invariant($"run {kTurn}"));
        }
        return "";
    }

    async Task Do(string step, JsonObject state)
    {
        var me = Place(state["me"]!["place"]);
        var toy = state["toys"]!.AsArray().Count > 0 ? Place(state["toys"]![0]!["place"]) - me : Vector2.Zero;
        switch (step)
        {
            case "TEACH_MOVEMENT" or "HEALTH_DROP" or "PICKUP_GRENADE" or "NOW_COME_FIND_ME" when state["way"] is { } way:
                await Hold("move", Place(way));
                break;
            case "TEACH_MANUAL_AIM" or "HEALTH_APPLIED" or "TIME_TO_END_BATTLE" or "SUPER_WEAPON_EXPOSITION" or "TIME_TO_FINISHED" when toy != Vector2.Zero:
                await Hold("move", toy.Length() > kNear ? toy : Vector2.Zero);
                await Hold("aim", toy);
                await Hold("aim", toy, " release");
                break;
            case "HEALTH_COLLECT": await Try("key E"); break;
            case "HOLD_DRAG_GRENADE_BUTTON" or "RELEASE_TO_THROW_GRENADE" or "GOOD_JOB" when toy != Vector2.Zero:
                await Hold("move", toy.Length() > kThrow ? toy : Vector2.Zero);
                if (toy.Length() > kThrow) break;
                await Throw(Vector2.Normalize(toy) * MathF.Max(0.3f, toy.Length() / 10));
                break;
            case "TAP_TO_SWITCH_SUPER_WEAPON": await Try("key Q"); break;
        }
    }

    async Task Throw(Vector2 way)
    {
        await Try(Line("throw", way, ""));
        await game.Do("run 0.4");
        await Try(Line("throw", way, " release"));
        await game.Do("run 1");
    }

    Task Hold(string stick, Vector2 way, string more = "") => Try(Line(stick, way == Vector2.Zero ? way : Vector2.Normalize(way), more));

    static string Line(string stick, Vector2 way, string more) => string.Create(CultureInfo.InvariantCulture, $"stick {stick} {way.X:0.00} {way.Y:0.00}{more}");

    /// <summary>A control may have gone since he looked.</summary>
    async Task Try(string command)
    {
        try { await game.Do(command); }
        catch (InvalidOperationException) { }
    }

    static Vector2 Place(JsonNode? node) => new((float)node![0]!, (float)node[1]!);
}
