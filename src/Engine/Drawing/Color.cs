using System.Globalization;
using SkiaSharp;

namespace Engine;

/// <summary>A colour with its opacity. All components range from 0 to 1, but may leave that range during calculations.</summary>
public record struct Color(float R, float G, float B, float A = 1)
{
    public static Color White { get; } = new(1, 1, 1);

    /// <summary>Reads <c>#RGB</c>, <c>#RRGGBB</c> or <c>#RRGGBBAA</c>, also without <c>#</c>; null for anything else.</summary>
    public static Color? Parse(string text)
    {
        var digits = text.AsSpan().Trim();
        if (digits.Length > 0 && digits[0] == '#') digits = digits[1..];
        if (digits.Length is not (3 or 6 or 8) || !uint.TryParse(digits, NumberStyles.AllowHexSpecifier, CultureInfo.InvariantCulture, out uint bits))
            return null;
        if (digits.Length == 3) return new((bits >> 8) / 15f, ((bits >> 4) & 15) / 15f, (bits & 15) / 15f);
        // Without an opacity, the colour is opaque.
        if (digits.Length == 6) bits = (bits << 8) | 255;
        return new((bits >> 24) / 255f, ((bits >> 16) & 255) / 255f, ((bits >> 8) & 255) / 255f, (bits & 255) / 255f);
    }

    /// <summary>Interpolates linearly between two colours.</summary>
    public static Color Mix(Color from, Color to, float share) =>
        new(from.R + (to.R - from.R) * share, from.G + (to.G - from.G) * share, from.B + (to.B - from.B) * share, from.A + (to.A - from.A) * share);

    public static Color operator *(Color a, Color b) => new(a.R * b.R, a.G * b.G, a.B * b.B, a.A * b.A);

    internal readonly SKColor ToSkia(float alpha = 1) => new(Byte(R), Byte(G), Byte(B), Byte(A * alpha));

    static byte Byte(float part) => (byte)(Math.Clamp(part, 0, 1) * 255 + .5f);
}
