using System.Numerics;

namespace Engine;

/// <summary>Turns a pose into places: where every bone of a figure is and how it stands.</summary>
sealed class Rig(SkeletonData data)
{
    const float kRadians = MathF.PI / 180, kDegrees = 180 / MathF.PI;

    readonly Matrix3x2[] mTurns = new Matrix3x2[data.Bones.Length]; // without the bone's own stretch
    readonly Matrix3x2[] mFull = new Matrix3x2[data.Bones.Length];

    /// <summary>From a bone's axes to the figure's.</summary>
    internal ref readonly Matrix3x2 this[int bone] => ref mFull[bone];

    internal void Solve(Pose pose, Outfit? outfit, ReadOnlySpan<float?> aims, ReadOnlySpan<PathConstraint> paths)
    {
        for (int i = 0; i < aims.Length; i++)
            if (aims[i] is { } angle) Aim(pose, outfit, data.Aims[i], angle);
        Chain(pose, outfit);
        foreach (var path in paths) Lay(pose, outfit, path);
        bool reached = false;
        for (int i = 0; i < data.Reaches.Length; i++)
        {
            if (pose.Reaches[i] <= 0) continue;
            Reach(pose, outfit, data.Reaches[i], pose.Reaches[i]);
            reached = true;
        }
        if (reached) Chain(pose, outfit);
    }

    void Aim(Pose pose, Outfit? outfit, SkeletonData.AimData aim, float angle)
    {
        foreach (var (bone, share) in aim.Share) pose.Bones[bone * Pose.kNumbers + Pose.kTurn] += angle * share;
        Chain(pose, outfit);
        pose.Bones[aim.Turns * Pose.kNumbers + Pose.kTurn] += angle - AngleOf(mTurns[aim.Points]);
    }

    /// <summary>Lays bones along the line that runs through others.</summary>
    void Lay(Pose pose, Outfit? outfit, PathConstraint path)
    {
        if (path is { RotateMix: 0, TranslateMix: 0 }) return;
        var line = new PathLine([.. path.Data.Through.Select(bone => mFull[bone].Translation)]);
        float at = path.Position * line.Length;
        foreach (int bone in path.Data.Bones)
        {
            var (place, way) = line.At(at);
            at += path.Spacing;
            int parent = data.Bones[bone].Parent;
            if (!Matrix3x2.Invert(parent < 0 ? Matrix3x2.Identity : mFull[parent], out var back)) continue;
            var step = (Vector2.Transform(place, back) - Vector2.Transform(mFull[bone].Translation, back)) * path.TranslateMix;
            var numbers = pose.Bones.AsSpan(bone * Pose.kNumbers, Pose.kNumbers);
            numbers[Pose.kX] += step.X;
            numbers[Pose.kY] += step.Y;
            numbers[Pose.kTurn] += ShortWay(MathF.Atan2(way.Y, way.X) * kDegrees - AngleOf(mTurns[bone])) * path.RotateMix;
            // the next bone may hang on this one
            Chain(pose, outfit);
        }
    }

    // Turns and stretches a bone until its end lies on the target: legs on shoes, the far hand on the gun.
    void Reach(Pose pose, Outfit? outfit, SkeletonData.ReachData reach, float mix)
    {
        var bone = data.Bones[reach.Bone];
        var above = bone.Parent < 0 ? Matrix3x2.Identity : bone.Stiff ? mTurns[bone.Parent] : mFull[bone.Parent];
        above.Translation = mFull[reach.Bone].Translation;
        if (!Matrix3x2.Invert(above, out var back)) return;
        var to = Vector2.Transform(mFull[reach.Target].Translation, back);
        int place = reach.Bone * Pose.kNumbers;
        float rest = outfit?.PlaceOf(reach.Bone)?.Angle ?? bone.Angle;
        ref float turn = ref pose.Bones[place + Pose.kTurn];
        turn += ShortWay(MathF.Atan2(-to.X, to.Y) * kDegrees - rest - turn) * mix;
        ref float stretch = ref pose.Bones[place + Pose.kScaleY];
        stretch += (Math.Min(to.Length() / reach.Length, reach.Max) - stretch) * mix;
        if (reach.Hand < 0) return;
        Chain(pose, outfit);
        pose.Bones[reach.Hand * Pose.kNumbers + Pose.kTurn] += ShortWay(AngleOf(mTurns[reach.Target]) - AngleOf(mTurns[reach.Hand])) * mix;
    }

    void Chain(Pose pose, Outfit? outfit)
    {
        for (int i = 0; i < data.Bones.Length; i++)
        {
            var bone = data.Bones[i];
            var add = pose.Bones.AsSpan(i * Pose.kNumbers, Pose.kNumbers);
            var (x, y, angle) = (bone.X, bone.Y, bone.Angle);
            if (outfit?.PlaceOf(i) is { } place) (x, y, angle) = (place.X, place.Y, place.Angle ?? angle);
            var at = new Vector2(x + add[Pose.kX], y + add[Pose.kY]);
            var above = Matrix3x2.Identity;
            if (bone.Parent >= 0)
            {
                at = Vector2.Transform(at, mFull[bone.Parent]);
                above = bone.Stiff ? mTurns[bone.Parent] : mFull[bone.Parent];
            }
            var (sin, cos) = MathF.SinCos((angle + add[Pose.kTurn]) * kRadians);
            var turn = new Matrix3x2(
                cos * above.M11 + sin * above.M21, cos * above.M12 + sin * above.M22,
                cos * above.M21 - sin * above.M11, cos * above.M22 - sin * above.M12, at.X, at.Y);
            float wide = add[Pose.kScaleX], high = add[Pose.kScaleY];
            mTurns[i] = turn;
            mFull[i] = new(turn.M11 * wide, turn.M12 * wide, turn.M21 * high, turn.M22 * high, at.X, at.Y);
        }
    }

    static float AngleOf(in Matrix3x2 turn) => MathF.Atan2(turn.M12, turn.M11) * kDegrees;

    static float ShortWay(float degrees) => MathF.IEEERemainder(degrees, 360);
}
