using System.Numerics;
using SkiaSharp;

namespace Engine;

/// <summary>Shows a text in one of the game's styles, in the size that fits.</summary>
public class Label : Graphic, IMeasured
{
    /// <summary>Picture units to one of a text's size in the world.</summary>
    const float kWorldSize = 10;

    /// <summary>All that decides how it is drawn: equal ones share a picture.</summary>
    readonly record struct Look(string Text, string Style, Font? Font, float Size, float MinSize, bool Bold,
        bool Italic, bool Wrap, Align Align, Vector2 Space, Color Color, Gradient? Gradient, float Angle, int Version);

    string mText = "", mTerm = "", mStyleName = "";
    float mSize, mMinSize;
    int mTextsVersion = -1, mStyleVersion = -1;
    TextStyle? mStyle;
    PrintHolder mPrint;
    Look mLook;
    (string Text, float Size, Align Align, SKRect Box) mWorldBox;

    public Label() => Touchable = false;

    /// <summary>Marks are read, see <see cref="Escape"/>.</summary>
    public string Text
    {
        get
        {
            if (mTerm == "") return mText;
            if (mTextsVersion != Texts.Version) (mText, mTextsVersion) = ((Texts.Find(mTerm) ?? mTerm).Replace("\\n", "\n"), Texts.Version);
            return mText;
        }
        set
        {
            mTerm = "";
            SetText(value ?? "");
        }
    }

    /// <summary>Follows the language until <see cref="Text"/> is set; a missing one shows itself.</summary>
    public string Term
    {
        get => mTerm;
        set
        {
            (mTerm, mTextsVersion) = (value ?? "", -1);
            SetText(mTerm == "" ? "" : Text);
        }
    }

    /// <summary>A name of <c>content/art/ui/STYLES.md</c>.</summary>
    public string Style
    {
        get => mStyleName;
        set => (mStyleName, mStyleVersion) = (value ?? "", -1);
    }

    public Font? Font { get; set; }

    /// <summary>0: that of the style.</summary>
    public float Size { get => mSize > 0 ? mSize : TextStyle.Size; set => mSize = value; }

    /// <summary>How small it may get to fit; three quarters if nobody says so.</summary>
    public float MinSize { get => mMinSize > 0 ? mMinSize : Size * .75f; set => mMinSize = value; }
    public bool Bold { get; set; }
    public bool Italic { get; set; }
    public bool Wrap { get; set; } = true;
    public Align Align { get; set; } = Align.Center;

    /// <summary>The height that the text takes at some width.</summary>
    public float HeightFor(float width) => Layout(new(width, float.PositiveInfinity), wraps: true).Height;

    /// <summary>Keeps what players wrote from being read as marks.</summary>
    public static string Escape(string text) => text.Replace("<", "<" + MarkedText.kPlain).Replace("[", "[" + MarkedText.kPlain);

    /// <summary>The width at which nothing must wrap or shrink.</summary>
    public float WantedWidth => MathF.Ceiling(Layout(default, wraps: false).Width);

    /// <summary>
    /// What is left of the text in its place, whether a word of it had to be cut, how large its letters are there and what they cover, in its own axes.
    /// </summary>
    internal (string Text, bool CutsWords, float Size, SKRect Box) Fitted
    {
        get
        {
            var space = InInterface ? Rect.Size : default;
            var layout = Layout(space, InInterface && Wrap);
            return (layout.Text, layout.CutsWords, SizeNow * layout.Shrink, layout.BoxOf(space, Align));
        }
    }

    /// <summary>Where a letter begins, from the upper left corner of the rectangle; for the caret.</summary>
    internal Vector2 PlaceOfLetter(int index) => Layout(Rect.Size, Wrap).PlaceOfLetter(index, Rect.Size, Align);

    /// <summary>The letter before which a point of the rectangle lies.</summary>
    internal int LetterAt(Vector2 point) => Layout(Rect.Size, Wrap).LetterAt(point, Rect.Size, Align);

    internal TextStyle TextStyle
    {
        get
        {
            if (mStyleVersion != Styles.Version || mStyle == null) (mStyle, mStyleVersion) = (Styles.Text(mStyleName), Styles.Version);
            return mStyle;
        }
    }

    internal override Color OwnColor => TextStyle.Color;

    internal override float Overhang => Size * (InInterface || mSize == 0 ? 1 : kWorldSize) + TextStyle.Stroke;

    internal override SKRect Extent
    {
        get
        {
            if (InInterface) return base.Extent;
            if (Text == "") return SKRect.Empty;
            // another language changes the text of a term without being told
            if (mWorldBox.Text != mText || mWorldBox.Size != Size || mWorldBox.Align != Align)
                mWorldBox = (mText, Size, Align, BoxOf(Layout(default, false), default, Align));
            return mWorldBox.Box;
        }
    }

    internal override void Paint(Painter painter)
    {
        // what waits at no size for its entry would be drawn for that size
        if (Text == "" || painter.PixelScale == 0) return;
        var color = Color;
        // one colour and no ink: white letters can take any colour later, but emoji keep theirs
        bool isPlain = TextStyle.Stroke == 0 && mText.AsSpan().IndexOfAny('<', '[') < 0 && !mText.AsSpan().ContainsAnyInRange('\uD800', '\uDFFF');
        var gradient = GradientEffect;
        var look = new Look(mText, mStyleName, Font, SizeNow, MinSize, Bold, Italic, Wrap, Align, painter.Size,
            isPlain ? Color.White : color with { A = 1 }, gradient?.Gradient, gradient?.Angle ?? 0, Styles.Version);
        if (look != mLook)
        {
            mLook = look;
            mPrint.Drop();
        }
        var print = mPrint.Find(painter.PixelScale, out float scale);
        if (print == null)
        {
            object key = look;
            print = mPrint.Keep(Prints.Find(key, scale) ?? MakePrint(key, look, scale, gradient));
        }
        var tint = isPlain ? color : Color.White with { A = color.A };
        foreach (var shadow in Shadows)
            if (shadow.Enabled) shadow.Paint(painter, print, tint, static (p, picture, alpha) => p.Show(picture, alpha));
        painter.Show(print, tint);
    }

    /// <summary>Only for words that are new: to lay them out takes longer than to find their picture.</summary>
    Print MakePrint(object key, Look look, float scale, GradientEffect? gradient)
    {
        var layout = Layout(look.Space, Wrap);
        return Prints.Get(key, BoxOf(layout, look.Space, Align), scale, (layout, look, gradient), static (canvas, with) =>
        {
            var frame = SKRect.Create(0, 0, with.look.Space.X, with.look.Space.Y);
            using var shader = with.gradient?.ToShader(with.look.Space == default ? BoxOf(with.layout, default, with.look.Align) : frame);
            with.layout.Draw(canvas, with.look.Space, with.look.Align, with.look.Color, shader);
        });
    }

    float SizeNow => InInterface || mSize == 0 ? Size : mSize * kWorldSize;

    void SetText(string text)
    {
        if (mText == text && mTerm == "") return;
        mText = text;
        if (Node is { Rect: not null }) LayoutPass.Changed(Node);
    }

    TextLayout Layout(Vector2 space, bool wraps)
    {
        var style = TextStyle;
        var look = new TextLayout.Look(style, Font, SizeNow, Bold, Italic);
        return TextLayout.Fit(MarkedText.Parse(Text), look, space, Math.Clamp(MinSize / Size, .1f, 1), wraps);
    }

    static SKRect BoxOf(TextLayout layout, Vector2 space, Align align)
    {
        float over = layout.Overhang;
        var first = layout.BoxOf(space, align);
        first.Inflate(over, over);
        return first;
    }
}
