using System.Text.Json;

namespace Engine;

/// <summary>Keyframes of one value in an animation clip, such as the rotation of a bone, with the curves between them.</summary>
sealed class KeyTrack
{
    enum Shape : byte { Smooth, Linear, Step, In, Out, InBack, OutBack, Spring, Bounce, Flow }

    readonly float[] mTimes, mValues, mSlopes;
    readonly Shape[] mShapes;

    /// <param name="loops">True if the last key may lead smoothly into the first, as in a looping clip.</param>
    internal KeyTrack(JsonElement keys, float length, bool loops)
    {
        int count = keys.GetArrayLength(), i = 0;
        mTimes = new float[count];
        mValues = new float[count];
        mSlopes = new float[count];
        mShapes = new Shape[count];
        foreach (var key in keys.EnumerateArray())
        {
            mTimes[i] = key[0].GetSingle();
            mValues[i] = key[1].GetSingle();
            mShapes[i] = key.GetArrayLength() > 2 ? ShapeOf(key[2].GetString()!) : Shape.Smooth;
            if (i > 0 && mTimes[i] <= mTimes[i - 1]) throw new FormatException($"keys not in order at {mTimes[i]}");
            i++;
        }
        bool goesRound = loops && count > 1 && mTimes[0] == 0 && Math.Abs(mTimes[^1] - length) < 1e-4f;
        for (i = 0; i < count; i++) mSlopes[i] = SlopeAt(i, length, goesRound);
    }

    internal float At(float time)
    {
        int last = mTimes.Length - 1;
        if (time <= mTimes[0]) return mValues[0];
        if (time >= mTimes[last]) return mValues[last];
        int i = 0;
        while (mTimes[i + 1] <= time) i++;
        float length = mTimes[i + 1] - mTimes[i];
        float u = (time - mTimes[i]) / length;
        float from = mValues[i];
        float to = mValues[i + 1];
        if (mShapes[i] != Shape.Flow) return from + (to - from) * Ease(mShapes[i], u);
        // A cubic Hermite curve, which leaves one key and reaches the next with their slopes.
        float u2 = u * u, u3 = u2 * u;
        float fromShare = 2 * u3 - 3 * u2 + 1;
        float toShare = 3 * u2 - 2 * u3;
        float leaving = (u3 - 2 * u2 + u) * mSlopes[i] * length;
        float arriving = (u3 - u2) * mSlopes[i + 1] * length;
        return fromShare * from + leaving + toShare * to + arriving;
    }

    /// <summary>Slope of the curve at a key, measured between its two neighbours. At the first and last key it is 0, unless the track goes round.</summary>
    float SlopeAt(int i, float length, bool goesRound)
    {
        int last = mTimes.Length - 1;
        if (i > 0 && i < last) return (mValues[i + 1] - mValues[i - 1]) / (mTimes[i + 1] - mTimes[i - 1]);
        // In a loop, the first and the last key are the same moment. It lies between the last key but one and the second key.
        return goesRound ? (mValues[1] - mValues[last - 1]) / (mTimes[1] + length - mTimes[last - 1]) : 0;
    }

    static Shape ShapeOf(string name) => name switch
    {
        "smooth" => Shape.Smooth,
        "linear" => Shape.Linear,
        "step" => Shape.Step,
        "in" => Shape.In,
        "out" => Shape.Out,
        "in-back" => Shape.InBack,
        "out-back" => Shape.OutBack,
        "spring" => Shape.Spring,
        "bounce" => Shape.Bounce,
        "flow" => Shape.Flow,
        _ => throw new FormatException($"no curve {name}"),
    };

    static float Ease(Shape shape, float u) => shape switch
    {
        Shape.Linear => u,
        Shape.Step => 0,
        Shape.In => u * u,
        Shape.Out => 1 - (1 - u) * (1 - u),
        Shape.InBack => u * u * (2.7f * u - 1.7f), // goes back a little first
        Shape.OutBack => 1 + (u - 1) * (u - 1) * (2.7f * (u - 1) + 1.7f), // goes a little too far
        Shape.Spring => 1 - MathF.Exp(-6 * u) * MathF.Cos(15 * u) * (1 - u), // swings around the end, ever less
        Shape.Bounce => Bounce(u),
        _ => u * u * (3 - 2 * u), // Smooth
    };

    /// <summary>Reaches 1 after .4 of the time, and then hops back from there twice: until .76, and until the end.</summary>
    static float Bounce(float u)
    {
        if (u < .4f) return u * u / .16f;
        return u < .76f ? Hop(u, middle: .58f, halfTime: .18f, height: .22f) : Hop(u, middle: .88f, halfTime: .12f, height: .06f);
    }

    static float Hop(float u, float middle, float halfTime, float height)
    {
        float fromMiddle = u - middle;
        return 1 - height * (1 - fromMiddle * fromMiddle / (halfTime * halfTime));
    }
}
