using System.Globalization;
using System.Numerics;
using System.Text.Json.Nodes;
using Maps;

namespace Play;

/// <summary>Plays a shooter match with keys and mouse: walks to the nearest enemy, aims and shoots.</summary>
sealed class Gunner(PlayedGame game)
{
    MapLayout? mMap;
    Legs mLegs = null!;

    /// <returns>The state in which the screen is in front.</returns>
    public async Task<JsonObject> FightUntil(string screen, float seconds)
    {
        var state = await game.WaitForState(state => (string?)state["room"]?["match"] == "in_mg");
        mMap = MapLayout.Load(Path.Combine(GameFolders.Content, "maps"), (string)state["room"]!["map"]!);
        mLegs = new Legs(game, mMap);
        for (double end = (double)state["time"]! + seconds; (string?)state["screens"]!.AsArray().FirstOrDefault() != screen; state = await game.State())
        {
            if ((double)state["time"]! > end) throw new TimeoutException($"The match did not end: {state}");
            await Act(state["me"]!, state["players"]!.AsArray());
            await game.Do("run 0.1");
        }
        await mLegs.Stop();
        return state;
    }

    public static Vector2 Point(JsonNode? text) =>
        new([.. ((string)text!).Split(' ').Select(number => float.Parse(number, CultureInfo.InvariantCulture))]);

    async Task Act(JsonNode me, JsonArray others)
    {
        if (me["gun"] is not { } gun || (bool)me["out"]!) return;
        var here = Point(me["place"]);
        var enemy = others.Where(other => other!["chest"] is not null && (string?)other["squad"] != (string?)me["squad"] && !(bool)other["out"]!)
            .MinBy(other => Vector2.Distance(here, Point(other!["place"])));
        if (enemy is null) return;
        var there = Point(enemy["place"]);
        bool reaches = Vector2.Distance(here, there) < 0.8f * (float)gun["range"]! && mMap!.Obstacles.CanSee(here, there);
        await (reaches ? mLegs.Stop() : mLegs.StepTowards(here, there));
        if (!reaches) return;
        // Aims close to the player's own figure, where no button is in the way.
        var at = Point(me["chest"]) + Vector2.Normalize(Point(enemy["chest"]) - Point(me["chest"]) + new Vector2(0.1f)) * 200;
        await game.Do(FormattableString.Invariant($"mouse {at.X:0} {at.Y:0} down"));
        await game.Do(FormattableString.Invariant($"mouse {at.X:0} {at.Y:0} up"));
    }
}
