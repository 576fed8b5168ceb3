using System.Numerics;

namespace Server.Rooms.Deduction;

/// <summary>Determines what each player of a hidden-role match can see from their position.</summary>
public sealed class Eyesight(DeductionMatch match)
{
    /// <summary>Distance that pumbles see without a pet's help while the lights are out, in world units; 0 while the lights are on.</summary>
    public float RangeInDark { get; set; }

    public float RangeOf(Suspect who)
    {
        if (!who.IsPlaying) return match.Rules.Sight.Ghost;
        // Devils see as far as ever while the lights are out.
        bool isInDark = !who.IsDevil && RangeInDark > 0;
        return isInDark ? RangeInDark * match.Pets.Sight(who) : RangeInLight(who);
    }

    /// <summary>Distance that a living player sees while the lights are on, in world units.</summary>
    public float RangeInLight(Suspect who) =>
        (who.IsDevil ? match.Room.Settings.DevilVision : match.Room.Settings.PumbleVision) * match.Rules.Sight.Unit * match.Pets.Sight(who);

    /// <summary>Whether a player sees a point on the map. Ghosts see through walls.</summary>
    public bool Sees(Suspect who, Vector2 what)
    {
        if (who.HasLeft) return false;
        float range = RangeOf(who);
        if (Vector2.DistanceSquared(who.Place, what) > range * range) return false;
        return !who.IsPlaying || match.Map.Obstacles.CanSee(who.Place, what);
    }

    /// <summary>Whether a player sees another one. The living don't see ghosts, and nobody sees players in vents.</summary>
    public bool Sees(Suspect who, Suspect whom)
    {
        if (who == whom || whom.HasLeft || whom.IsInVent) return false;
        bool isHiddenGhost = !whom.IsPlaying && who.IsPlaying;
        return !isHiddenGhost && Sees(who, whom.Place);
    }
}
