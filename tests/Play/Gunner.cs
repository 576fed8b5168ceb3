using System.Globalization;
using System.Numerics;
using System.Text.Json.Nodes;
using Maps;
using Protocol.Rooms;

namespace Play;

/// <summary>Plays a shooter match with keys and mouse: walks to the nearest enemy, aims and shoots.</summary>
sealed class Gunner(PlayedGame game)
{
    MapLayout? mMap;
    Legs mLegs = null!;

    /// <summary>Fights until the screen is in front. Throws if that takes longer than the given time.</summary>
    /// <returns>The state in which the screen is in front.</returns>
    public async Task<JsonObject> FightUntil(string screen, float seconds)
    {
        var state = await game.WaitForState(state => (string?)state["room"]?["match"] == Statuses.PW_IN_MINIGAME);
        mMap = MapLayout.Load(Path.Combine(GameFolders.Content, "maps"), (string)state["room"]!["map"]!);
        mLegs = new Legs(game, mMap);
        double end = (double)state["time"]! + seconds;
        while ((string?)state["screens"]!.AsArray().FirstOrDefault() != screen)
        {
            if ((double)state["time"]! > end) throw new TimeoutException($"The match did not end: {state}");
            await Act(state["me"]!, state["players"]!.AsArray());
            await game.Do("run 0.1");
            state = await game.State();
        }
        await mLegs.Stop();
        return state;
    }

    /// <summary>Reads a position, which drive mode gives as two numbers with a space between them.</summary>
    public static Vector2 Point(JsonNode? text)
    {
        string[] numbers = ((string)text!).Split(' ');
        float x = float.Parse(numbers[0], CultureInfo.InvariantCulture);
        float y = float.Parse(numbers[1], CultureInfo.InvariantCulture);
        return new Vector2(x, y);
    }

    async Task Act(JsonNode me, JsonArray others)
    {
        if (me["gun"] is not { } gun || (bool)me["out"]!) return;
        var here = Point(me["place"]);
        var enemy = others.Where(IsEnemy).MinBy(other => Vector2.Distance(here, Point(other!["place"])));
        if (enemy is null) return;
        var there = Point(enemy["place"]);
        float safeRange = 0.8f * (float)gun["range"]!;
        bool reaches = Vector2.Distance(here, there) < safeRange && mMap!.Obstacles.CanSee(here, there);
        if (!reaches)
        {
            await mLegs.StepTowards(here, there);
            return;
        }
        await mLegs.Stop();
        // Unlike `place`, which is a position in the world, `chest` is a position on the screen.
        var chest = Point(me["chest"]);
        // The small offset keeps the direction valid if both stand in the same place.
        var direction = Vector2.Normalize(Point(enemy["chest"]) - chest + new Vector2(0.1f));
        // Aims close to the player's own figure, where no button is in the way.
        var aim = chest + direction * 200;
        await game.Do(FormattableString.Invariant($"mouse {aim.X:0} {aim.Y:0} down"));
        await game.Do(FormattableString.Invariant($"mouse {aim.X:0} {aim.Y:0} up"));

        // Only players whose figure is in the scene have a chest.
        bool IsEnemy(JsonNode? other) => other!["chest"] is not null && (string?)other["squad"] != (string?)me["squad"] && !(bool)other["out"]!;
    }
}
