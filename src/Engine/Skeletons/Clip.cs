namespace Engine;

/// <summary>One animation of a skeleton.</summary>
sealed class Clip
{
    internal required string Name { get; init; }
    internal float Length { get; init; }
    internal float LoopFrom { get; init; }
    internal float Mix { get; init; }
    internal float Stride { get; init; }

    /// <summary>Its offsets come on top of what lies beneath.</summary>
    internal bool Adds { get; init; }

    /// <summary>Bones by the place of their number in a pose.</summary>
    internal required (int Place, KeyTrack Keys)[] Bones { get; init; }
    internal required (int Slot, StepTrack<string> Keys)[] Parts { get; init; }

    /// <summary>Slot -1 is the whole figure.</summary>
    internal required (int Slot, KeyTrack Keys)[] Alphas { get; init; }
    internal required (int Slot, StepTrack<Color> Keys)[] Tints { get; init; }
    internal required (int Reach, KeyTrack Keys)[] Reaches { get; init; }
    internal required (float Time, string Name)[] Events { get; init; }

    internal enum What { Bone, Part, Alpha, Tint, Reach }

    readonly HashSet<(What, int)> mChanged = [];

    /// <summary>Whether it has keys for something.</summary>
    internal bool Changes(What what, int index)
    {
        if (mChanged.Count == 0)
        {
            foreach (var (place, _) in Bones) mChanged.Add((What.Bone, place));
            foreach (var (slot, _) in Parts) mChanged.Add((What.Part, slot));
            foreach (var (slot, _) in Alphas) mChanged.Add((What.Alpha, slot));
            foreach (var (slot, _) in Tints) mChanged.Add((What.Tint, slot));
            foreach (var (reach, _) in Reaches) mChanged.Add((What.Reach, reach));
        }
        return mChanged.Contains((what, index));
    }
}
