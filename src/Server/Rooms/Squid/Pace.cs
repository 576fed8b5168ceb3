using System.Numerics;
using Protocol.Rooms.Classic;
using Server.Rooms.Classic;

namespace Server.Rooms.Squid;

/// <summary>Judges on a stage without walls whether somebody can have come so far.</summary>
public sealed class Pace(RoomWorld world)
{
    /// <summary>Two clocks never agree quite, and a slow line brings several steps at once.</summary>
    const float kHaste = 1.12f, kHeldBack = 1.2f;

    readonly Dictionary<ClassicSeat, (DateTimeOffset At, float Left)> mSteps = [];

    /// <param name="speed">Units a second.</param>
    public bool Allows(ClassicSeat seat, Position to, float speed)
    {
        if (seat.Position is not { } last) return true;
        float way = Vector2.Distance(Footing.PlaceOf(last), Footing.PlaceOf(to));
        float most = speed * kHaste * (kHeldBack + (float)(seat.Visitor?.Hearing.HeldBack(world.Now) ?? 0));
        float left = mSteps.TryGetValue(seat, out var step) ? Math.Min(most, step.Left + (float)(world.Now - step.At).TotalSeconds * speed * kHaste) : most;
        // However much a line brings at once, each step of it was short.
        if (way > Math.Min(left, speed * kHaste * kHeldBack)) return false;
        mSteps[seat] = (world.Now, left - way);
        return true;
    }

    /// <summary>The match itself has put him somewhere else.</summary>
    public void Forget(ClassicSeat seat) => mSteps.Remove(seat);
}
