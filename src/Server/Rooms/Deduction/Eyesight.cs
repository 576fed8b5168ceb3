using System.Numerics;

namespace Server.Rooms.Deduction;

/// <summary>Knows what each player of a hidden-role match can see from where he stands.</summary>
public sealed class Eyesight(DeductionMatch match)
{
    /// <summary>How far pumbles see while the lights are out; 0 while they are on.</summary>
    public float Dark { get; set; }

    public float RangeOf(Suspect who)
    {
        if (!who.IsPlaying) return match.Rules.Sight.Ghost;
        return !who.IsDevil && Dark > 0 ? Dark * match.Pets.Sight(who) : RangeInLight(who);
    }

    /// <summary>How far one of the living sees while the lights are on.</summary>
    public float RangeInLight(Suspect who) =>
        (who.IsDevil ? match.Room.Settings.DevilVision : match.Room.Settings.PumbleVision) * match.Rules.Sight.Unit * match.Pets.Sight(who);

    /// <summary>The dead look through walls.</summary>
    public bool Sees(Suspect who, Vector2 what)
    {
        if (who.HasLeft) return false;
        float range = RangeOf(who);
        if (Vector2.DistanceSquared(who.Place, what) > range * range) return false;
        return !who.IsPlaying || match.Map.Obstacles.CanSee(who.Place, what);
    }

    /// <summary>The living do not see ghosts, and nobody sees into a vent.</summary>
    public bool Sees(Suspect who, Suspect whom) =>
        who != whom && !whom.HasLeft && !whom.IsInVent && (whom.IsPlaying || !who.IsPlaying) && Sees(who, whom.Place);
}
