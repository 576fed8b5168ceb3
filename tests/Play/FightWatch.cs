using System.Globalization;
using System.Numerics;
using System.Text.Json.Nodes;
using Protocol.Rooms;

namespace Play;

/// <summary>Watches all players of a shooter match twice a second until the winners are shown, and measures what bots usually do.</summary>
sealed class FightWatch
{
    const double kInterval = 0.5;
    const int kMostLooks = 1500, kLooksPerPicture = 12;

    /// <summary>Health gained between two looks that counts as the use of a health power-up. The full health after a respawn counts, too.</summary>
    const int kHealthPowerUp = 120;

    /// <summary>Slots of the two weapons, as the state reports them.</summary>
    const int kUsualWeapon = 0, kSuperWeapon = 1;

    /// <summary>Speed below which a bot counts as standing.</summary>
    const double kStandingSpeed = 0.3;

    readonly Dictionary<string, (double Sum, int Looks)> mHabits = [];
    readonly Dictionary<string, JsonNode> mLastStates = [];

    /// <summary>All habits with their averages.</summary>
    public string Report => string.Join(", ", mHabits.Keys.Select(habit => FormattableString.Invariant($"{habit} {AverageOf(habit):0.0#}")));

    /// <summary>Watches the match until the screen of the winners is in front.</summary>
    /// <param name="onlooker">Checks the picture now and then.</param>
    public static async Task<FightWatch> Until(PlayedGame game, string victoryScreen, Onlooker onlooker)
    {
        var watch = new FightWatch();
        for (int look = 0; look < kMostLooks; look++)
        {
            var state = await game.State();
            string front = PlayedGame.FrontOf(state);
            if (front == victoryScreen) return watch;
            if (look % kLooksPerPicture == 0) await onlooker.Look(front);
            if ((string?)state["room"]?["match"] == Statuses.PW_IN_MINIGAME) watch.Look(state);
            await game.Do($"run {kInterval.ToString(CultureInfo.InvariantCulture)}");
        }
        throw new TimeoutException($"{victoryScreen} never came: {watch.Report}");
    }

    public void Check(params (string Habit, double Least, double Most)[] usual)
    {
        foreach (var (habit, least, most) in usual)
        {
            double average = AverageOf(habit);
            Assert.True(average >= least && average <= most, $"{habit} not between {least} and {most}: {Report}");
        }
    }

    double AverageOf(string habit) => mHabits.TryGetValue(habit, out var seen) ? seen.Sum / seen.Looks : 0;

    void Look(JsonObject state)
    {
        var me = state["me"];
        List<JsonNode> fighters = [.. state["players"]!.AsArray().Append(me).OfType<JsonNode>().Where(IsFighting)];
        // The circle that the storm will spare next; null if there is no storm.
        var nextCircle = state["room"]!["storm"];
        foreach (var player in fighters)
        {
            string name = (string)player["name"]!;
            if (player != me) LookAtBot(player, mLastStates.GetValueOrDefault(name), fighters);
            if (player != me && nextCircle is not null)
            {
                bool isOutside = Vector2.Distance(PlaceOf(player), PlaceOf(nextCircle)) > (float)nextCircle["radius"]!;
                Note("outside the next circle, in a hundred", isOutside ? 100 : 0);
            }
            mLastStates[name] = player;
        }
    }

    /// <param name="was">State of the bot when it was last seen in the fight; null at first.</param>
    void LookAtBot(JsonNode bot, JsonNode? was, List<JsonNode> fighters)
    {
        Note("stands, in a hundred", (double?)bot["speed"] < kStandingSpeed ? 100 : 0);
        Note("hides, in a hundred", (bool?)bot["hidden"] == true ? 100 : 0);
        List<JsonNode> others = [.. fighters.Where(other => other != bot)];
        NoteNearest("a mate", others.FindAll(IsMate));
        NoteNearest("an enemy", others.FindAll(other => !IsMate(other)));
        if (was is null) return;
        Count("super weapons", (int?)was["weapon"] == kUsualWeapon && (int?)bot["weapon"] == kSuperWeapon);
        Count("power-ups", !HoldsPowerUp(was) && HoldsPowerUp(bot));
        Count("health power-ups", (int?)bot["health"] - (int?)was["health"] >= kHealthPowerUp);
        Count("knock-outs", (int?)bot["kills"] > (int?)was["kills"]);

        bool IsMate(JsonNode other) => JsonNode.DeepEquals(other["squad"], bot["squad"]);

        static bool HoldsPowerUp(JsonNode player) => (string?)player["holds"] is { Length: > 0 };

        void NoteNearest(string whom, List<JsonNode> players)
        {
            if (players.Count > 0) Note($"steps from {whom}", players.Min(other => Vector2.Distance(PlaceOf(other), PlaceOf(bot))));
        }
    }

    /// <summary>Whether the player is in the fight at the moment: not knocked out, eliminated or down.</summary>
    static bool IsFighting(JsonNode player)
    {
        if (player["place"] is null || (int?)player["health"] is not > 0) return false;
        return (bool?)player["out"] != true && (bool?)player["down"] != true;
    }

    /// <summary>Notes whether a bot has just done something. The average is the number of times a minute.</summary>
    void Count(string habit, bool isDone) => Note($"{habit} a minute", isDone ? 60 / kInterval : 0);

    void Note(string habit, double value)
    {
        var (sum, looks) = mHabits.GetValueOrDefault(habit);
        mHabits[habit] = (sum + value, looks + 1);
    }

    static Vector2 PlaceOf(JsonNode player)
    {
        string[] place = ((string)player["place"]!).Split(' ');
        return new(float.Parse(place[0], CultureInfo.InvariantCulture), float.Parse(place[1], CultureInfo.InvariantCulture));
    }
}
