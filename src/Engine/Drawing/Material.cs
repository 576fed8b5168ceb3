using SkiaSharp;

namespace Engine;

/// <summary>Changes how a graphic is coloured: <c>Grayscale</c>, <c>Locked</c>, <c>Outline</c> or <c>Fill</c>. An empty name changes nothing.</summary>
public class Material
{
    // Weights of red, green and blue in the brightness that the eye perceives.
    const float kRed = .299f, kGreen = .587f, kBlue = .114f;

    static readonly float[] sGray =
    [
        kRed, kGreen, kBlue, 0, 0,
        kRed, kGreen, kBlue, 0, 0,
        kRed, kGreen, kBlue, 0, 0,
        0, 0, 0, 1, 0,
    ];

    /// <summary>Share of its own colour that a locked item loses.</summary>
    const float kLockedPhase = 0.82f;

    readonly string mShader;
    float mWidth = 4; // of the outline
    float mPhase; // how much of the graphic's own colour is replaced, from 0 to 1
    Color mColor = Color.White;
    SKColorFilter? mFilter;

    public Material(string shader)
    {
        mShader = shader;
        if (shader == "Locked") mPhase = kLockedPhase;
        if (shader is not ("Grayscale" or "Locked" or "Outline" or "Fill" or "")) Log.Once($"There is no shader {shader}");
        Refresh();
    }

    /// <summary>Creates a material from the name of its shader, as written in templates. Returns null if there is no such shader.</summary>
    public static Material? Parse(string text) => text is "Grayscale" or "Locked" or "Outline" or "Fill" ? new(text) : null;

    public void Set(string name, float value)
    {
        if (name == "_OutlineWidth") mWidth = value;
        else if (name == "_FillPhase") mPhase = Math.Clamp(value, 0, 1);
        else Log.Once($"The shader {mShader} has no number {name}");
        Refresh();
    }

    public void Set(string name, Color value)
    {
        if (name is "_OutlineColor" or "_FillColor") mColor = value;
        else Log.Once($"The shader {mShader} has no colour {name}");
        Refresh();
    }

    internal void Paint(Painter painter, Graphic graphic)
    {
        if (mShader == "Outline" && mWidth > 0) PaintRim(painter, graphic);
        painter.Filter(mFilter);
        graphic.Paint(painter);
        painter.Filter(null);
    }

    /// <summary>The colour filter of this material, for graphics that draw onto the canvas themselves.</summary>
    internal SKColorFilter? ColorFilter => mFilter;

    /// <summary>Paints an outline: copies of the graphic in a single colour, shifted in all directions.</summary>
    void PaintRim(Painter painter, Graphic graphic)
    {
        const int copies = 12;
        var matrix = painter.Matrix;
        painter.Silhouette = mColor;
        for (int i = 0; i < copies; i++)
        {
            var (sin, cos) = MathF.SinCos(i * MathF.Tau / copies);
            painter.Place(System.Numerics.Matrix3x2.CreateTranslation(cos * mWidth, sin * mWidth) * matrix, painter.Size, painter.InInterface);
            graphic.Paint(painter);
        }
        painter.Silhouette = null;
        painter.Place(matrix, painter.Size, painter.InInterface);
    }

    /// <summary>Colour matrix for locked items, which tints them violet by their brightness and keeps some of their own colour.</summary>
    static float[] Violet(float share)
    {
        var dark = new Color(0.106f, 0.078f, 0.188f);
        var light = new Color(0.741f, 0.694f, 0.941f);
        return [.. Row(0, dark.R, light.R), .. Row(1, dark.G, light.G), .. Row(2, dark.B, light.B), 0, 0, 0, 1, 0];

        // The row for one channel: new = (1 - share) * old + share * tint. The tint goes from tintOfBlack to tintOfWhite with the graphic's brightness.
        float[] Row(int channel, float tintOfBlack, float tintOfWhite)
        {
            float perBrightness = (tintOfWhite - tintOfBlack) * share;
            float[] row = [kRed * perBrightness, kGreen * perBrightness, kBlue * perBrightness, 0, tintOfBlack * share];
            float ownShare = 1 - share;
            row[channel] += ownShare;
            return row;
        }
    }

    void Refresh()
    {
        mFilter = mShader switch
        {
            "Grayscale" => SKColorFilter.CreateColorMatrix(sGray),
            "Locked" => SKColorFilter.CreateColorMatrix(Violet(mPhase)),
            "Fill" when mPhase > 0 => SKColorFilter.CreateColorMatrix(
            [
                1 - mPhase, 0, 0, 0, mColor.R * mPhase,
                0, 1 - mPhase, 0, 0, mColor.G * mPhase,
                0, 0, 1 - mPhase, 0, mColor.B * mPhase,
                0, 0, 0, 1, 0,
            ]),
            _ => null,
        };
    }
}
