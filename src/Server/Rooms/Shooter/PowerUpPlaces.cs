using System.Globalization;
using System.Numerics;
using Protocol.Rooms;

namespace Server.Rooms.Shooter;

/// <summary>The power-ups on the map: where they lie and when the next ones appear.</summary>
public sealed class PowerUpPlaces(ShooterMatch match)
{
    readonly Dictionary<Actor, PowerUpPlace> mPlaces = [];
    int mNextLoot = 1;

    RoomState State => match.State;
    ShooterRules.PlaceRules Rules => match.Rules.Places;

    /// <summary>Weights by which the power-ups at the fixed places are drawn, by type; empty if there are no such places.</summary>
    public IReadOnlyDictionary<string, int> Weights { get; set; } = new Dictionary<string, int>();

    /// <summary>Number of fixed places, where power-ups appear again and again: the first ones in the map's list, by default all.</summary>
    public int Fixed { get; set; } = int.MaxValue;

    /// <summary>Creates the fixed places, still empty.</summary>
    public void PlaceAll()
    {
        if (Weights.Count == 0) return;
        for (int i = 0; i < Math.Min(Fixed, match.Map.Powerups.Length); i++)
        {
            Actor actor = State.Add(Types.SPAWNER, (i + 1).ToString(CultureInfo.InvariantCulture));
            State.Set(actor, Types.POWERUP_SPAWNER, new PowerUpSpawner());
            mPlaces[actor] = new PowerUpPlace(actor, match.Map.Powerups[i].At);
        }
    }

    public void Begin()
    {
        foreach (PowerUpPlace place in mPlaces.Values.ToList()) EmptyFor(place, Rules.FirstAfter);
    }

    public void Step()
    {
        foreach (PowerUpPlace place in mPlaces.Values.ToList())
            if (place.ChangesAt is { } at && match.Now >= at) ShowNext(place);
    }

    /// <summary>Drops a power-up that stays on the ground until somebody takes it or its time is over.</summary>
    /// <param name="tag">
    /// Source of the power-up (a box or a knocked-out player), from which clients know how far it flies; for an air drop, the name of the place.
    /// </param>
    /// <param name="from">Point from which the power-up is thrown, unless it is an air drop.</param>
    /// <param name="angle">Direction of the throw in degrees.</param>
    /// <param name="stays">Seconds until the power-up disappears.</param>
    public void Drop(string type, string tag, Vector2 from, int angle, Vector2 at, double stays, bool isAirDrop = false)
    {
        Actor actor = State.Add(Types.SPAWNER, "loot" + mNextLoot);
        mNextLoot++;
        State.Set(actor, Types.POWERUP_SPAWNER, new PowerUpSpawner { powerUpType = type });
        State.Set(actor, Types.TAG, new TagData { tagId = tag });
        if (isAirDrop) State.Set(actor, Types.AIR_DROP, new AirDrop { IsAirDrop = true });
        else State.Set(actor, Types.CENTER, new Center { x = Thousandths.From(from.X), y = Thousandths.From(from.Y), angle = angle });
        mPlaces[actor] = new PowerUpPlace(actor, at) { Type = type, IsLoot = true };
        match.Room.Later.After(stays, () => Remove(actor));
    }

    public string Draw(IReadOnlyDictionary<string, int> weights) => match.Room.World.Chance.Pick(weights, kind => kind.Value).Key;

    /// <summary>Puts a certain power-up on a fixed place of the map, whatever lay there.</summary>
    /// <param name="number">Number of the place, from 1.</param>
    public void Offer(int number, string type)
    {
        if (Find(number.ToString(CultureInfo.InvariantCulture)) is { } place) Show(place, type);
    }

    public PowerUpPlace? Find(string id) => State.Find(Types.SPAWNER, id) is { } actor ? mPlaces.GetValueOrDefault(actor) : null;

    /// <summary>Empties a place after somebody has taken the power-up.</summary>
    public void Clear(PowerUpPlace place)
    {
        if (place.IsLoot) Remove(place.Actor);
        else EmptyFor(place, Rules.Again);
    }

    /// <summary>Lets the next power-up appear.</summary>
    public void ShowNext(PowerUpPlace place) => Show(place, Draw(Weights));

    /// <summary>Empties a place for some seconds, until the next power-up appears.</summary>
    void EmptyFor(PowerUpPlace place, double seconds)
    {
        place.Type = "";
        place.ChangesAt = match.Now + TimeSpan.FromSeconds(seconds);
        State.Set(place.Actor, Types.POWERUP_SPAWNER, new PowerUpSpawner());
        State.Drop(place.Actor, Types.TIMER, Ids.POWER_SPAWNER_REFRESH_TIME);
        match.Room.StartTimer(place.Actor, Ids.SPAWN_COOL_DOWN_TIMER, seconds);
    }

    void Show(PowerUpPlace place, string type)
    {
        place.Type = type;
        place.ChangesAt = match.Now + TimeSpan.FromSeconds(Rules.KeepUnused);
        State.Drop(place.Actor, Types.TIMER, Ids.SPAWN_COOL_DOWN_TIMER);
        match.Room.StartTimer(place.Actor, Ids.POWER_SPAWNER_REFRESH_TIME, Rules.KeepUnused);
        State.Set(place.Actor, Types.POWERUP_SPAWNER, new PowerUpSpawner { powerUpType = type });
    }

    void Remove(Actor actor)
    {
        if (mPlaces.Remove(actor)) State.Remove(actor);
    }
}
