using System.Numerics;
using Maps;
using Protocol.Rooms;
using Server.Rooms.Classic;

namespace Server.Rooms.Party;

/// <summary>
/// A bot in "Floor is lava". It sees no more than a player does: it looks up now and then, estimates where the wheel will stop, runs to a floor that
/// seems safe, and may look away too early.
/// </summary>
sealed class LavaBot
{
    /// <summary>World units by which a floor seems farther away to a bot: for each player on the floor, and the greatest random distance on top.</summary>
    const float kDistancePerPlayer = 0.22f, kMaxRandomDistance = 2.4f;

    /// <summary>Distance to everything solid that a bot keeps when it chooses a place on a floor, in world units.</summary>
    const float kWallDistance = 0.6f;

    readonly MapLayout mMap;
    readonly Random mChance;
    readonly GuestRules.LavaRules mRules;
    readonly BotMovement mLegs;
    double mSecondsToNextLook;

    /// <summary>Seconds left in the spin when the bot stops looking at the wheel.</summary>
    double mLastLook;

    /// <summary>Share by which the bot misjudges how far the wheel still turns in this spin.</summary>
    double mError;

    public LavaBot(Guest guest, MapLayout map, Random chance, GuestRules.LavaRules rules, Action<Protocol.Rooms.Acs.Position> moveTo)
    {
        Guest = guest;
        mMap = map;
        mChance = chance;
        mRules = rules;
        mLegs = new BotMovement(map, Move, chance);

        void Move(Protocol.Rooms.Classic.Position at) =>
            moveTo(new() { x = at.X, y = at.Y, animationState = at.AnimationState, directionState = at.DirectionState });
    }

    public Guest Guest { get; }

    public void WakeUp()
    {
        if (Guest.IsOut) return;
        mLegs.PutAt(Guest.Place);
        mSecondsToNextLook = mChance.Between(mRules.LooksEvery);
        mLastLook = mChance.Between(mRules.LastLook);
        // The sum of two random numbers makes small errors more likely than large ones.
        mError = (mChance.NextDouble() + mChance.NextDouble() - 1) * mRules.Misjudges;
    }

    public void Stop()
    {
        if (!Guest.IsOut) mLegs.Stop();
    }

    /// <param name="passed">Seconds since the wheel began to spin.</param>
    /// <param name="left">Seconds until it stops.</param>
    /// <param name="places">Positions of all players who are still in, this bot included.</param>
    public void Step(float seconds, float speed, Spin spin, double passed, double left, IReadOnlyList<Vector2> places)
    {
        if (Guest.IsOut) return;
        mSecondsToNextLook -= seconds;
        if (mSecondsToNextLook <= 0 && left > mLastLook)
        {
            mSecondsToNextLook = mChance.Between(mRules.LooksEvery);
            Look(spin, passed, left, places);
        }
        mLegs.Step(seconds, speed, places);
    }

    void Look(Spin spin, double passed, double left, IReadOnlyList<Vector2> places)
    {
        // The bot expects the wheel to slow down evenly. It would then turn half as far as at its present speed.
        double remainingTurn = spin.SpeedAt(passed) * left / 2;
        double restingAngle = spin.AngleAt(passed) + remainingTurn * (1 + mError);
        var hot = spin.FloorsAt(restingAngle);
        MapFloor? best = mMap.Floors.Where(f => !hot.Contains(f.Id)).MinBy(SeemingDistance);
        if (best is null) return;
        bool isOnTheWay = mLegs.IsWalking && best.Shape.Contains(mLegs.Goal);
        if (isOnTheWay) return;
        bool standsThere = !mLegs.IsWalking && best.Shape.Contains(Guest.Place);
        // A bot that already stands on this floor walks around on it only now and then.
        if (standsThere && mChance.Next(3) > 0) return;
        mLegs.GoTo(PlaceIn(best));

        float SeemingDistance(MapFloor floor)
        {
            float forPlayers = kDistancePerPlayer * places.Count(floor.Shape.Contains);
            float byChance = kMaxRandomDistance * mChance.NextSingle();
            return floor.Shape.DistanceTo(Guest.Place) + forPlayers + byChance;
        }
    }

    Vector2 PlaceIn(MapFloor floor)
    {
        var area = floor.Shape.Bounds;
        for (int tries = 0; tries < 20; tries++)
        {
            var place = new Vector2(area.X + area.Width * mChance.NextSingle(), area.Y + area.Height * mChance.NextSingle());
            if (floor.Shape.Contains(place) && mMap.Obstacles.IsFree(place, kWallDistance)) return place;
        }
        return area.Middle;
    }
}
