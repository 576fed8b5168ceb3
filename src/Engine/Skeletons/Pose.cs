namespace Engine;

/// <summary>The state of all bones and slots of a figure at one moment.</summary>
sealed class Pose
{
    /// <summary>Order of the numbers that each bone has in <see cref="Bones"/>, and how many they are.</summary>
    internal const int kTurn = 0, kX = 1, kY = 2, kScaleX = 3, kScaleY = 4, kNumbers = 5;

    /// <summary>
    /// Changes of the bones from their rest position, five numbers each: rotation, x and y, which are added, and two scale factors, which are 1 at rest.
    /// </summary>
    internal readonly float[] Bones;

    /// <summary>Name of the part that each slot shows; empty for none.</summary>
    internal readonly string[] Parts;
    internal readonly float[] Alphas;
    internal readonly Color[] Tints;

    /// <summary>How far the bones of <see cref="SkeletonData.Reaches"/> follow their targets, from 0 to 1.</summary>
    internal readonly float[] Reaches;

    /// <summary>Opacity of the whole figure.</summary>
    internal float Alpha = 1;

    internal Pose(SkeletonData data)
    {
        Bones = new float[data.Bones.Length * kNumbers];
        Parts = new string[data.SlotList.Length];
        Alphas = new float[data.SlotList.Length];
        Tints = new Color[data.SlotList.Length];
        Reaches = new float[data.Reaches.Length];
        SetUp(data);
    }

    internal Pose(Pose other)
    {
        Bones = new float[other.Bones.Length];
        Parts = new string[other.Parts.Length];
        Alphas = new float[other.Alphas.Length];
        Tints = new Color[other.Tints.Length];
        Reaches = new float[other.Reaches.Length];
        CopyFrom(other);
    }

    internal void SetUp(SkeletonData data)
    {
        Array.Clear(Bones);
        for (int i = 0; i < Bones.Length; i += kNumbers) Bones[i + kScaleX] = Bones[i + kScaleY] = 1;
        for (int i = 0; i < Parts.Length; i++)
        {
            Parts[i] = data.SlotList[i].Part;
            Alphas[i] = data.SlotList[i].Alpha;
            Tints[i] = Color.White;
        }
        for (int i = 0; i < Reaches.Length; i++) Reaches[i] = data.Reaches[i].Mix;
        Alpha = 1;
    }

    internal void CopyFrom(Pose other)
    {
        other.Bones.CopyTo(Bones, 0);
        other.Parts.CopyTo(Parts, 0);
        other.Alphas.CopyTo(Alphas, 0);
        other.Tints.CopyTo(Tints, 0);
        other.Reaches.CopyTo(Reaches, 0);
        Alpha = other.Alpha;
    }

    /// <summary>Applies a clip, which only changes the values for which it has keys.</summary>
    internal void Apply(Clip clip, float time, float weight)
    {
        foreach (var (index, keys) in clip.Bones)
        {
            float value = keys.At(time);
            ref float current = ref Bones[index];
            bool isScale = index % kNumbers is kScaleX or kScaleY;
            if (!clip.Adds) current += (value - current) * weight;
            else if (isScale) current *= 1 + (value - 1) * weight;
            else current += value * weight;
        }
        foreach (var (reach, keys) in clip.Reaches) Reaches[reach] += (keys.At(time) - Reaches[reach]) * weight;
        foreach (var (slot, keys) in clip.Alphas)
        {
            float value = keys.At(time);
            // Slot -1 stands for the whole figure.
            if (slot < 0) Alpha += (value - Alpha) * weight;
            else Alphas[slot] += (value - Alphas[slot]) * weight;
        }
        // Parts can't be blended, and tints only change in steps. So both switch halfway.
        if (weight < .5f) return;
        foreach (var (slot, keys) in clip.Parts) Parts[slot] = keys.At(time);
        foreach (var (slot, keys) in clip.Tints) Tints[slot] = keys.At(time);
    }

    /// <summary>Blends this pose with an earlier one, but only the values that a clip changes.</summary>
    /// <param name="share">Progress of the blending: at 1 nothing of the earlier pose is left.</param>
    /// <param name="except">Another clip. The values that it changes are left alone.</param>
    internal void BlendFrom(Pose earlier, Clip clip, float share, Clip? except = null)
    {
        foreach (var (index, _) in clip.Bones)
        {
            if (IsLeftAlone(Clip.What.Bone, index)) continue;
            float from = earlier.Bones[index], change = Bones[index] - from;
            // A bone turns the shorter way round.
            if (index % kNumbers == kTurn) change = MathF.IEEERemainder(change, 360);
            Bones[index] = from + change * share;
        }
        foreach (var (reach, _) in clip.Reaches)
            if (!IsLeftAlone(Clip.What.Reach, reach)) Reaches[reach] = Blend(earlier.Reaches[reach], Reaches[reach]);
        foreach (var (slot, _) in clip.Alphas)
        {
            if (IsLeftAlone(Clip.What.Alpha, slot)) continue;
            if (slot < 0) Alpha = Blend(earlier.Alpha, Alpha);
            else Alphas[slot] = Blend(earlier.Alphas[slot], Alphas[slot]);
        }
        // In the first half, the earlier pose keeps its parts and tints.
        if (share >= .5f) return;
        foreach (var (slot, _) in clip.Parts)
            if (!IsLeftAlone(Clip.What.Part, slot)) Parts[slot] = earlier.Parts[slot];
        foreach (var (slot, _) in clip.Tints)
            if (!IsLeftAlone(Clip.What.Tint, slot)) Tints[slot] = earlier.Tints[slot];

        bool IsLeftAlone(Clip.What what, int index) => except != null && except.Changes(what, index);
        float Blend(float from, float to) => from + (to - from) * share;
    }
}
