using System.Globalization;
using System.Numerics;

namespace Engine;

/// <summary>A value that changes over time: a smooth curve through keys, or an <see cref="Ease"/>.</summary>
public class Curve
{
    readonly Ease? mEase;
    readonly float[] mSlopes;

    public Curve(params Vector2[] keys)
    {
        Keys = keys;
        mSlopes = SlopesOf(keys);
    }

    // The ease is computed without keys. These only say where it starts and ends.
    Curve(Ease ease) : this(Vector2.Zero, Vector2.One) => mEase = ease;

    public Vector2[] Keys { get; }

    public static implicit operator Curve(Ease ease) => new(ease);

    /// <summary>Reads an ease (<c>OutQuad</c>) or keys, each with time and value (<c>0 0; 0.4 1.2; 1 1</c>). Null if the text is neither.</summary>
    public static Curve? Parse(string text)
    {
        // Enum.TryParse accepts numbers, too.
        bool isName = Enum.TryParse<Ease>(text.Trim(), ignoreCase: true, out var ease) && Enum.IsDefined(ease) && !char.IsAsciiDigit(text.Trim()[0]);
        if (isName) return ease;
        var keys = new List<Vector2>();
        foreach (var part in text.Split(';', StringSplitOptions.RemoveEmptyEntries | StringSplitOptions.TrimEntries))
        {
            var pair = part.Split(' ', StringSplitOptions.RemoveEmptyEntries);
            if (pair.Length != 2 || !Number(pair[0], out float x) || !Number(pair[1], out float y)) return null;
            if (keys.Count > 0 && x < keys[^1].X) return null;
            keys.Add(new(x, y));
        }
        return keys.Count > 0 ? new Curve([.. keys]) : null;
    }

    public float At(float x)
    {
        if (mEase is { } ease) return ease.At(Math.Clamp(x, 0, 1));
        if (Keys.Length == 0) return 0;
        if (x <= Keys[0].X) return Keys[0].Y;
        int next = 1;
        while (next < Keys.Length && Keys[next].X <= x) next++;
        if (next >= Keys.Length) return Keys[^1].Y;

        var a = Keys[next - 1];
        var b = Keys[next];
        // A cubic Hermite curve, which leaves one key and reaches the next with their slopes.
        float length = b.X - a.X;
        float u = (x - a.X) / length;
        float u2 = u * u, u3 = u2 * u;
        float shareOfA = 2 * u3 - 3 * u2 + 1;
        float shareOfB = 3 * u2 - 2 * u3;
        float leaving = (u3 - 2 * u2 + u) * length * mSlopes[next - 1];
        float arriving = (u3 - u2) * length * mSlopes[next];
        return shareOfA * a.Y + leaving + shareOfB * b.Y + arriving;
    }

    // An inner key gets slope 0 at a peak or valley, else the harmonic mean of the slopes on both sides. So the curve never overshoots its keys.
    static float[] SlopesOf(Vector2[] keys)
    {
        var slopes = new float[keys.Length];
        if (keys.Length < 2) return slopes;
        for (int i = 1; i < keys.Length - 1; i++)
        {
            float before = SlopeBetween(keys[i - 1], keys[i]), after = SlopeBetween(keys[i], keys[i + 1]);
            slopes[i] = before * after <= 0 ? 0 : 2 * before * after / (before + after);
        }
        slopes[0] = SlopeBetween(keys[0], keys[1]);
        slopes[^1] = SlopeBetween(keys[^2], keys[^1]);
        return slopes;
    }

    static float SlopeBetween(Vector2 from, Vector2 to) => to.X > from.X ? (to.Y - from.Y) / (to.X - from.X) : 0;

    static bool Number(string text, out float value) => float.TryParse(text, NumberStyles.Float, CultureInfo.InvariantCulture, out value);
}
