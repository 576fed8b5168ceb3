using System.Numerics;
using SkiaSharp;

namespace Engine;

/// <summary>Shows a text in one of the game's styles. If it doesn't fit, it shrinks, wraps or ends in "…".</summary>
public class Label : Graphic, IMeasured
{
    /// <summary>Drawing units per unit of text size in the world, where text of size 10 is one world unit high.</summary>
    const float kWorldScale = 10;

    /// <summary>Everything that the drawing depends on. Labels with equal keys share an image.</summary>
    readonly record struct PrintKey(string Text, string Style, Font? Font, float Size, float MinSize, bool Bold,
        bool Italic, bool Wrap, Align Align, Vector2 Space, Color Color, Gradient? Gradient, float Angle, int Version);

    string mText = "", mTerm = "", mStyleName = "";
    float mSize, mMinSize;
    int mTextsVersion; // value of Texts.Version when the term was looked up
    int mStyleVersion = -1;
    TextStyle? mStyle;
    PrintHolder mPrint;
    PrintKey mPrintKey;
    (string Text, float Size, Align Align, SKRect Box) mWorldBox;

    public Label() => Touchable = false;

    /// <summary>The text, in which markup such as <c>&lt;b&gt;</c> is applied. See <see cref="Escape"/>.</summary>
    public string Text
    {
        get
        {
            // The language may have changed since the term was looked up.
            if (mTerm != "" && mTextsVersion != Texts.Version) LookUpTerm();
            return mText;
        }
        set
        {
            string text = value ?? "";
            mTerm = "";
            if (mText == text) return;
            mText = text;
            RequestLayout();
        }
    }

    /// <summary>Key of a translated text, which follows the language until <see cref="Text"/> is set. If there is no such text, the key is shown.</summary>
    public string Term
    {
        get => mTerm;
        set
        {
            if (string.IsNullOrEmpty(value))
            {
                Text = "";
                return;
            }
            mTerm = value;
            LookUpTerm();
            RequestLayout();
        }
    }

    /// <summary>Name of a text style in <c>content/art/ui/styles.json</c>. The main ones are described in <c>STYLES.md</c> beside it.</summary>
    public string Style
    {
        get => mStyleName;
        set
        {
            mStyleName = value ?? "";
            mStyleVersion = -1;
        }
    }

    public Font? Font { get; set; }

    /// <summary>Size of the text. Set it to 0 for the style's size.</summary>
    public float Size { get => mSize > 0 ? mSize : TextStyle.Size; set => mSize = value; }

    /// <summary>Size down to which the text may shrink to fit; 75 % of <see cref="Size"/> by default.</summary>
    public float MinSize { get => mMinSize > 0 ? mMinSize : Size * .75f; set => mMinSize = value; }
    public bool Bold { get; set; }
    public bool Italic { get; set; }
    public bool Wrap { get; set; } = true;
    public Align Align { get; set; } = Align.Center;

    /// <summary>Height of the text when it wraps or shrinks to fit into this width.</summary>
    public float HeightFor(float width) => Layout(new(width, float.PositiveInfinity), wraps: true).Height;

    /// <summary>Escapes markup, for names and texts that players wrote.</summary>
    public static string Escape(string text) => text.Replace("<", "<" + MarkedText.kPlain).Replace("[", "[" + MarkedText.kPlain);

    /// <summary>Width at which the text neither wraps nor shrinks.</summary>
    public float WantedWidth => MathF.Ceiling(Layout(space: default, wraps: false).Width);

    /// <summary>
    /// The text as it was fitted into its place: what is left of it, whether a word was split, the size of its letters,
    /// and the area that they cover in drawing coordinates.
    /// </summary>
    internal (string Text, bool CutsWords, float Size, SKRect Box) Fitted
    {
        get
        {
            var space = InInterface ? Rect.Size : default;
            var layout = Layout(space, wraps: InInterface && Wrap);
            return (layout.Text, layout.CutsWords, DrawnSize * layout.Shrink, layout.BoxOf(space, Align));
        }
    }

    /// <summary>Position of a letter relative to the upper left corner of the rectangle, for the caret.</summary>
    internal Vector2 PlaceOfLetter(int index) => Layout(Rect.Size, Wrap).PlaceOfLetter(index, Rect.Size, Align);

    /// <summary>Index of the letter whose beginning is nearest to a point of the rectangle.</summary>
    internal int LetterAt(Vector2 point) => Layout(Rect.Size, Wrap).LetterAt(point, Rect.Size, Align);

    internal TextStyle TextStyle
    {
        get
        {
            if (mStyleVersion != Styles.Version || mStyle == null)
            {
                mStyle = Styles.Text(mStyleName);
                mStyleVersion = Styles.Version;
            }
            return mStyle;
        }
    }

    internal override Color OwnColor => TextStyle.Color;

    internal override float Overhang => DrawnSize + TextStyle.Stroke;

    internal override SKRect Extent
    {
        get
        {
            if (InInterface) return base.Extent;
            string text = Text;
            if (text == "") return SKRect.Empty;
            // The text of a term changes with the language, without a call of the setter.
            if (mWorldBox.Text != text || mWorldBox.Size != Size || mWorldBox.Align != Align)
                mWorldBox = (text, Size, Align, BoxWithOverhang(Layout(space: default, wraps: false), space: default, Align));
            return mWorldBox.Box;
        }
    }

    internal override void Paint(Painter painter)
    {
        string text = Text;
        // While a scale of 0 hides the text, it isn't known in which size to render it.
        if (text == "" || painter.PixelScale == 0) return;
        var color = Color;
        // Markup ('<' or '[') may add other colours, and emoji, which consist of surrogates, must keep their own.
        bool hasOneColor = TextStyle.Stroke == 0 && text.AsSpan().IndexOfAny('<', '[') < 0 && !text.AsSpan().ContainsAnyInRange('\uD800', '\uDFFF');
        // The image of a text with one colour is white and gets its colour when it is shown, so that all colours share an image. The image of any other text
        // already has its colours, and only gets its opacity when it is shown.
        var drawnColor = hasOneColor ? Color.White : color with { A = 1 };
        var tint = hasOneColor ? color : Color.White with { A = color.A };
        var gradient = GradientEffect;
        var key = new PrintKey(text, mStyleName, Font, DrawnSize, MinSize, Bold, Italic, Wrap, Align, painter.Size,
            drawnColor, gradient?.Gradient, gradient?.Angle ?? 0, Styles.Version);
        if (key != mPrintKey)
        {
            mPrintKey = key;
            mPrint.Drop();
        }
        mPrint.Update(painter.PixelScale);
        var print = mPrint.Print;
        if (print == null)
        {
            object boxedKey = key; // boxed only once for both calls
            float scale = mPrint.NewScale;
            print = Prints.Find(boxedKey, scale) ?? MakePrint(boxedKey, key, scale, gradient);
            mPrint.Keep(print);
        }
        foreach (var shadow in Shadows)
            if (shadow.Enabled) shadow.Paint(painter, print, tint, static (p, picture, tint) => p.Show(picture, tint));
        painter.Show(print, tint);
    }

    /// <summary>Lays out and draws the text. Only called for new texts, since the layout takes longer than finding an existing image.</summary>
    Print MakePrint(object boxedKey, PrintKey key, float scale, GradientEffect? gradient)
    {
        var layout = Layout(key.Space, Wrap);
        return Prints.Get(boxedKey, BoxWithOverhang(layout, key.Space, Align), scale, (layout, key, gradient), static (canvas, with) =>
        {
            var (layout, key, gradient) = with;
            var frame = SKRect.Create(0, 0, key.Space.X, key.Space.Y);
            // In the world there is no rectangle to fill, so the gradient spans the text itself.
            if (key.Space == default) frame = BoxWithOverhang(layout, space: default, key.Align);
            using var shader = gradient?.ToShader(frame);
            layout.Draw(canvas, key.Space, key.Align, key.Color, shader);
        });
    }

    /// <summary>Size of the text in drawing units. The style's own size is in these units already, also in the world.</summary>
    float DrawnSize => InInterface || mSize == 0 ? Size : mSize * kWorldScale;

    void LookUpTerm()
    {
        mText = (Texts.Find(mTerm) ?? mTerm).Replace("\\n", "\n");
        mTextsVersion = Texts.Version;
    }

    void RequestLayout()
    {
        if (Node is { Rect: not null }) LayoutPass.Changed(Node);
    }

    /// <param name="space">Size of the area that the text must fit; 0,0 for no limit.</param>
    TextLayout Layout(Vector2 space, bool wraps)
    {
        var style = TextStyle;
        var look = new TextLayout.Look(style, Font, DrawnSize, Bold, Italic);
        return TextLayout.Fit(MarkedText.Parse(Text), look, space, minShrink: Math.Clamp(MinSize / Size, .1f, 1), wraps);
    }

    static SKRect BoxWithOverhang(TextLayout layout, Vector2 space, Align align)
    {
        float over = layout.Overhang;
        var box = layout.BoxOf(space, align);
        box.Inflate(over, over);
        return box;
    }
}
