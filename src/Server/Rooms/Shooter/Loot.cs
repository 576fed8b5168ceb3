using System.Globalization;
using System.Numerics;
using Protocol.Rooms;

namespace Server.Rooms.Shooter;

/// <summary>The loot of a battle royale: boxes, air drops and what knocked-out fighters leave behind.</summary>
public sealed class Loot(ShooterMatch match, RoyaleRules rules)
{
    /// <summary>Tags that tell clients where a power-up comes from. For each tag, the rules say how far the power-ups fly.</summary>
    const string kKnockOutTag = "lt", kBoxTag = "lb";

    static readonly string[] Tiers = ["bronze", "silver", "gold"];

    /// <summary>Ids of the boxes that have been opened, as the clients have written them.</summary>
    readonly HashSet<string> mOpenedIds = [];

    /// <summary>Places where an air drop has already come down.</summary>
    readonly HashSet<Maps.MapPowerup> mUsedPlaces = [];

    public void Begin()
    {
        foreach (double at in rules.AirDrops.At) match.Room.Later.After(at, DropFromSky);
    }

    public void Open(Fighter fighter, string id)
    {
        if (!match.IsFighting || !fighter.CanAct) return;
        if (FindBox(id) is not { } box) return;
        if (Vector2.Distance(fighter.Position, box.At) > rules.Loot.OpenDistance + match.Rules.Hits.ReachTolerance) return;
        bool isNewId = mOpenedIds.Add(id);
        if (!isNewId) return;
        fighter.Tally.BoxesOpened++;
        match.State.Change<OpenedLootBoxes>(match.Room.Game, Types.OPENED_LOOT_BOXES, o => o.ids.Add(id));
        string tier = Tiers[box.Tier];
        Scatter(box.At, rules.Loot.Boxes[tier].Drops, rules.Loot.Weights[tier], kBoxTag);
    }

    /// <summary>Finds a box by its id, which is its number on the map, from 1 on. Null if there is none.</summary>
    Maps.MapLootbox? FindBox(string id)
    {
        bool isNumber = int.TryParse(id, NumberStyles.None, CultureInfo.InvariantCulture, out int number);
        if (!isNumber || number < 1 || number > match.Map.Lootboxes.Length) return null;
        return match.Map.Lootboxes[number - 1];
    }

    /// <summary>Drops power-ups where a fighter was knocked out. Their types are picked at random, with the weights of a bronze box.</summary>
    public void DropFrom(Fighter victim) =>
        Scatter(victim.Position, rules.FromKnockOut.Drops, rules.Loot.Weights["bronze"], kKnockOutTag);

    void Scatter(Vector2 from, int drops, IReadOnlyDictionary<string, int> weights, string tag)
    {
        int firstAngle = match.Room.World.Chance.Next(360);
        for (int i = 0; i < drops; i++)
        {
            int angle = (firstAngle + i * 360 / drops) % 360;
            (float sin, float cos) = MathF.SinCos(angle * MathF.PI / 180);
            Vector2 there = from + new Vector2(cos, sin) * rules.Loot.Flies[tag];
            // Power-ups fly over low obstacles, but high ones stop them.
            Vector2 at = match.Map.Obstacles.Reach(from, there, lowToo: false);
            match.Gifts.Drop(match.Gifts.Draw(weights), tag, from, angle, at, rules.Loot.Stays);
        }
    }

    void DropFromSky()
    {
        if (!match.IsFighting) return;
        // The first places of the map are those where power-ups appear again and again. Of the others, air drops use those that have a name.
        List<Maps.MapPowerup> places = [.. match.Map.Powerups.Skip(rules.Places.Count).Where(p => p.Node is not null)];
        places.RemoveAll(mUsedPlaces.Contains);
        if (places.Count == 0) return;
        Maps.MapPowerup place = places[match.Room.World.Chance.Next(places.Count)];
        mUsedPlaces.Add(place);
        match.Gifts.Drop(match.Gifts.Draw(rules.AirDrops.Types), tag: place.Node!, from: default, angle: 0, place.At, rules.AirDrops.Stays, isAirDrop: true);
    }
}
