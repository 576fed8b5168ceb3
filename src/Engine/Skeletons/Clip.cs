namespace Engine;

/// <summary>One animation of a skeleton.</summary>
sealed class Clip
{
    internal required string Name { get; init; }

    /// <summary>Duration in seconds.</summary>
    internal float Length { get; init; }

    /// <summary>Time to which a loop returns, in seconds.</summary>
    internal float LoopFrom { get; init; }

    /// <summary>Seconds for blending from the previous clip.</summary>
    internal float Mix { get; init; }

    /// <summary>Distance that the figure walks in one run of the clip, in its own units; 0 if it doesn't walk.</summary>
    internal float Stride { get; init; }

    /// <summary>True if the offsets of bones are added to those of the tracks below, instead of replacing them.</summary>
    internal bool Adds { get; init; }

    /// <summary>Keys of the bones, by the index of their value in <see cref="Pose.Bones"/>.</summary>
    internal required (int Index, KeyTrack Keys)[] Bones { get; init; }
    internal required (int Slot, StepTrack<string> Keys)[] Parts { get; init; }

    /// <summary>Opacities of the slots. Slot -1 stands for the whole figure.</summary>
    internal required (int Slot, KeyTrack Keys)[] Alphas { get; init; }
    internal required (int Slot, StepTrack<Color> Keys)[] Tints { get; init; }

    /// <summary>How far bones follow their targets, such as a leg its shoe, by the index of their value in <see cref="Pose.Reaches"/>.</summary>
    internal required (int Reach, KeyTrack Keys)[] Reaches { get; init; }
    internal required (float Time, string Name)[] Events { get; init; }

    internal enum What { Bone, Part, Alpha, Tint, Reach }

    readonly HashSet<(What, int)> mChanged = [];

    /// <summary>Whether the clip has keys for a value.</summary>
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
