using System.Globalization;
using System.Numerics;
using SkiaSharp;

namespace Engine;

/// <summary>A text broken into lines and shaped into glyphs, ready to draw.</summary>
sealed class TextLayout
{
    /// <summary>Look of the letters, unless markup changes it.</summary>
    internal sealed record Look(TextStyle Style, Font? Font, float Size, bool Bold, bool Italic);

    /// <summary>A run of letters that are drawn together in one font.</summary>
    /// <param name="Clusters">For each glyph, where its first letter begins in the run, in bytes of UTF-8.</param>
    sealed record Piece(int Start, int Length, ushort[] Glyphs, uint[] Clusters, SKPoint[] Points, SKFont Font, float Width, Color? Color)
    {
        internal int End => Start + Length;
        internal float X { get; set; }

        /// <summary>Writing direction: 1 for left to right, -1 for right to left, 0 for that of the neighbours.</summary>
        internal int Way { get; init; }

        /// <summary>True for emoji, which have colours of their own and no ink outline.</summary>
        internal bool IsColored { get; init; }
    }

    /// <param name="End">Index after the word and the spaces that follow it.</param>
    /// <param name="EndsLine">True if a line break follows.</param>
    sealed record Word(List<Piece> Pieces, float Width, float SpaceAfter, int Start, int End, bool EndsLine);

    /// <summary>A line of the text, to which words are added one after the other.</summary>
    sealed class Line(int start)
    {
        float mSpace; // after the last word

        internal List<Piece> Pieces { get; } = [];
        internal float Width { get; private set; }
        internal int Start { get; private set; } = start;
        internal int End { get; private set; } = start;

        /// <summary>Whether a word fits into the line. An empty line takes any word.</summary>
        internal bool HasRoomFor(Word word, float maxWidth) => Pieces.Count == 0 || Width + mSpace + word.Width <= maxWidth;

        internal void Add(Word word)
        {
            // Spaces at the beginning of a line are left out.
            if (Pieces.Count == 0) Start = word.Start;
            else Width += mSpace;
            foreach (var piece in word.Pieces)
            {
                Pieces.Add(piece with { X = Width });
                Width += piece.Width;
            }
            mSpace = word.SpaceAfter;
            End = word.End;
        }
    }

    // Height of a line, as a share of the text size.
    const float kLineSpacing = 1.06f, kRunningLineSpacing = 1.22f;

    // Half the height of a capital letter, as a share of the text size. Lines are centred by their capitals.
    const float kHalfCapital = .355f;

    // How far a text may exceed its area and still count as fitting, in canvas units.
    const float kWidthTolerance = .5f, kHeightTolerance = 1;

    // Difference between two scales that are tried for a text that wraps.
    const float kShrinkStep = .05f;

    // Least distance by which the ink copy beneath the letters is moved down. Only applies if the style gives the distance as a share of the text size.
    const float kMinDrop = 2.5f;

    readonly Look mLook;
    readonly MarkedText mText;
    readonly List<Word> mWords;
    readonly float mLargestSize; // size of the largest letters, which markup can make larger than the others
    List<Line> mLines = [];

    internal TextLayout(MarkedText text, Look look)
    {
        mText = text;
        mLook = look;
        mWords = Split();
        mLargestSize = mWords.SelectMany(word => word.Pieces).Select(piece => piece.Font.Size).Append(look.Size).Max();
        Break(float.PositiveInfinity);
    }

    /// <summary>Scale at which the text is drawn, to make it fit.</summary>
    internal float Shrink { get; private set; } = 1;

    internal float LineHeight => mLook.Size * (mLook.Style.Flows ? kRunningLineSpacing : kLineSpacing);
    internal int LineCount => mLines.Count;

    /// <summary>The text, which may have been shortened to fit.</summary>
    internal string Text => mText.Text;
    internal float Height => mLines.Count * LineHeight * Shrink;

    /// <summary>True if a word was split because no line could hold it.</summary>
    internal bool CutsWords => mLines.Exists(EndsWithinWord);

    bool EndsWithinWord(Line line) => line.Pieces.Count > 0 && !mWords.Exists(word => word.End == line.End);

    internal float Width
    {
        get
        {
            float widest = 0;
            foreach (var line in mLines) widest = Math.Max(widest, line.Width);
            return widest * Shrink;
        }
    }

    /// <summary>Lays out a text so that it fits: it shrinks, wraps or ends in "…".</summary>
    /// <param name="minShrink">Scale down to which the text may shrink.</param>
    internal static TextLayout Fit(MarkedText text, Look look, Vector2 size, float minShrink, bool wraps)
    {
        var layout = new TextLayout(text, look);
        // Without a width there is no limit, as for text in the world.
        if (size.X <= 0 || layout.Width <= size.X + kWidthTolerance) return layout;
        float shrinkForOneLine = size.X / layout.Width;
        if (shrinkForOneLine >= minShrink)
        {
            // Running text wraps before it shrinks.
            if (wraps && look.Style.Flows && layout.TryWrap(size, shrink: 1)) return layout;
            layout.PutOnOneLine(shrinkForOneLine);
            return layout;
        }
        if (!wraps) return layout.ShortenTo(size.X, lines: 1, minShrink);
        // Words are only split if nothing else helps.
        if (layout.TryWrapAndShrink(size, minShrink, cuts: false)) return layout;
        if (layout.TryWrapAndShrink(size, minShrink, cuts: true)) return layout;
        int lines = Math.Max(1, (int)((size.Y + kHeightTolerance) / (layout.LineHeight * minShrink)));
        return layout.ShortenTo(size.X, lines, minShrink);
    }

    /// <summary>Position at which a line begins, on its baseline, in a rectangle of this size.</summary>
    internal Vector2 PlaceOf(int line, Vector2 size, Align align)
    {
        float step = LineHeight * Shrink, height = step * mLines.Count, width = mLines[line].Width * Shrink;
        float left = align switch
        {
            Align.TopLeft or Align.Left or Align.BottomLeft => 0,
            Align.TopRight or Align.Right or Align.BottomRight => size.X - width,
            _ => (size.X - width) / 2,
        };
        float top = align switch
        {
            Align.TopLeft or Align.Top or Align.TopRight => 0,
            Align.BottomLeft or Align.Bottom or Align.BottomRight => size.Y - height,
            _ => (size.Y - height) / 2,
        };
        float middle = top + step * (line + .5f);
        return new(left, middle + mLook.Size * kHalfCapital * Shrink);
    }

    /// <summary>Position at which a letter begins, for the caret.</summary>
    internal Vector2 PlaceOfLetter(int index, Vector2 size, Align align)
    {
        int at = mLines.Count - 1;
        while (at > 0 && mLines[at].Start > index) at--;
        var place = PlaceOf(at, size, align);
        return place with { X = place.X + XOf(mLines[at], index) * Shrink };
    }

    /// <summary>Index of the letter whose beginning is nearest to a point.</summary>
    internal int LetterAt(Vector2 point, Vector2 size, Align align)
    {
        float step = LineHeight * Shrink;
        // The middle of a line lies half a capital above its baseline, and its top half a line above that.
        float top = PlaceOf(0, size, align).Y - step * .5f - mLook.Size * kHalfCapital * Shrink;
        int at = Math.Clamp((int)((point.Y - top) / step), 0, mLines.Count - 1);
        var line = mLines[at];
        float x = (point.X - PlaceOf(at, size, align).X) / Shrink;
        int best = line.Start;
        float nearest = float.MaxValue;
        for (int i = line.Start; i <= line.End; i++)
        {
            // The caret can't stand inside a letter that consists of two chars.
            if (i > 0 && i < mText.Text.Length && char.IsLowSurrogate(mText.Text[i])) continue;
            float away = MathF.Abs(XOf(line, i) - x);
            if (away < nearest)
            {
                best = i;
                nearest = away;
            }
        }
        return best;
    }

    internal void Draw(SKCanvas canvas, Vector2 size, Align align, Color color, SKShader? gradient)
    {
        var style = mLook.Style;
        using var paint = new SKPaint { IsAntialias = true, StrokeJoin = SKStrokeJoin.Round, StrokeCap = SKStrokeCap.Round };
        // How far the ink copy beneath the letters is moved down.
        float drop = style.DropShare > 0 ? Math.Max(kMinDrop, mLook.Size * style.DropShare) : style.Drop * mLook.Size / style.Size;
        if (style.Stroke > 0)
        {
            paint.Style = SKPaintStyle.StrokeAndFill;
            paint.StrokeWidth = StrokeWidth;
            paint.Color = style.Ink.ToSkia();
            if (drop > 0) DrawLines(canvas, size, align, paint, lower: drop, fill: null);
            DrawLines(canvas, size, align, paint, lower: 0, fill: null);
        }
        paint.Style = SKPaintStyle.Fill;
        DrawLines(canvas, size, align, paint, lower: 0, color, gradient);
    }

    /// <summary>How far outlines and slanted or enlarged letters may extend beyond the lines.</summary>
    internal float Overhang
    {
        get
        {
            // If the style gives the drop as a share of the text size, it needn't be added, since it is smaller than the space for slanted letters.
            float drop = mLook.Style.Drop * mLook.Size / mLook.Style.Size;
            float slant = mLook.Size * .25f;
            return mLook.Style.Stroke + drop + slant + mLargestSize - mLook.Size;
        }
    }

    /// <summary>The area that all lines cover together.</summary>
    internal SKRect BoxOf(Vector2 size, Align align)
    {
        float step = LineHeight * Shrink, halfCapital = mLook.Size * kHalfCapital * Shrink;
        var box = SKRect.Empty;
        for (int i = 0; i < mLines.Count; i++)
        {
            var place = PlaceOf(i, size, align);
            float middle = place.Y - halfCapital;
            var line = SKRect.Create(place.X, middle - step / 2, mLines[i].Width * Shrink, step);
            box = i == 0 ? line : SKRect.Union(box, line);
        }
        return box;
    }

    // Small letters get a thinner outline, so that they stay readable.
    float StrokeWidth => mLook.Size <= 30 ? Math.Min(mLook.Style.Stroke, 6) : mLook.Style.Stroke;

    /// <param name="lower">How far the lines are moved down.</param>
    /// <param name="fill">Colour of the letters; null for their outline, which has the colour of the paint.</param>
    void DrawLines(SKCanvas canvas, Vector2 size, Align align, SKPaint paint, float lower, Color? fill, SKShader? gradient = null)
    {
        bool isOutline = fill == null;
        for (int i = 0; i < mLines.Count; i++)
        {
            var place = PlaceOf(i, size, align);
            canvas.Save();
            canvas.Translate(place.X, place.Y);
            canvas.Scale(Shrink);
            // The gradient spans the whole text, so the line's translation and scale are undone for it.
            var undoTransform = SKMatrix.CreateScaleTranslation(1 / Shrink, 1 / Shrink, -place.X / Shrink, -place.Y / Shrink);
            using var fixedGradient = gradient?.WithLocalMatrix(undoTransform);
            paint.Shader = fixedGradient;
            foreach (var piece in mLines[i].Pieces)
            {
                if (piece.Glyphs.Length == 0 || (isOutline && piece.IsColored)) continue;
                if (fill is { } textColor)
                {
                    // A colour in the markup replaces that of the text, but fades with it.
                    var color = piece.Color is { } own ? own with { A = own.A * textColor.A } : textColor;
                    paint.Color = color.ToSkia();
                }
                using var builder = new SKTextBlobBuilder();
                builder.AddPositionedRun(piece.Glyphs, piece.Font, piece.Points);
                using var blob = builder.Build();
                canvas.DrawText(blob, piece.X, lower, paint);
            }
            canvas.Restore();
        }
    }

    void PutOnOneLine(float shrink)
    {
        Break(float.PositiveInfinity);
        Shrink = shrink;
    }

    /// <summary>Breaks the text into lines at this scale. Returns whether it fits into the size.</summary>
    bool TryWrap(Vector2 size, float shrink, bool cuts = false)
    {
        Break(size.X / shrink, cuts);
        Shrink = shrink;
        return mLines.Count * LineHeight * shrink <= size.Y + kHeightTolerance && Width <= size.X + kWidthTolerance;
    }

    /// <summary>Wraps the text at the largest scale at which it fits. Returns false if it is too large even at the smallest.</summary>
    bool TryWrapAndShrink(Vector2 size, float minShrink, bool cuts)
    {
        for (float shrink = 1; shrink > minShrink; shrink -= kShrinkStep)
            if (TryWrap(size, shrink, cuts)) return true;
        return TryWrap(size, minShrink, cuts);
    }

    /// <summary>Returns a layout of the text that is shortened until it fits at this scale, with a "…" at its end. Never splits an emoji.</summary>
    TextLayout ShortenTo(float width, int lines, float shrink)
    {
        var letterStarts = StringInfo.ParseCombiningCharacters(mText.Text);
        int fits = 0, tooMany = letterStarts.Length;
        TextLayout? best = null;
        while (tooMany - fits > 1)
        {
            int middle = (fits + tooMany) / 2;
            var shorter = new TextLayout(mText.Cut(letterStarts[middle], "…"), mLook) { Shrink = shrink };
            shorter.Break(lines > 1 ? width / shrink : float.PositiveInfinity, cuts: true);
            if (shorter.mLines.Count <= lines && shorter.Width <= width + kWidthTolerance)
            {
                fits = middle;
                best = shorter;
            }
            else tooMany = middle;
        }
        // If not even the first letter fits, only the "…" remains.
        return best ?? new(mText.Cut(0, "…"), mLook) { Shrink = shrink };
    }

    /// <param name="cuts">Also breaks words that are wider than a line.</param>
    void Break(float width, bool cuts = false)
    {
        mLines = [];
        IEnumerable<Word> words = mWords;
        if (cuts) words = mWords.SelectMany(word => word.Width > width ? Cut(word, width) : [word]);
        var line = new Line(start: 0);
        foreach (var word in words)
        {
            if (!line.HasRoomFor(word, width)) line = Finish(line);
            line.Add(word);
            if (word.EndsLine) line = Finish(line);
        }
        // An empty text still has one line, and a line break at the end of a text begins another one.
        bool endsWithBreak = mWords.Count > 0 && mWords[^1].EndsLine;
        if (line.Pieces.Count > 0 || mLines.Count == 0 || endsWithBreak) Finish(line);
    }

    /// <summary>Adds a line to the layout. Returns the next one, which is still empty.</summary>
    Line Finish(Line line)
    {
        bool hasRightToLeft = line.Pieces.Exists(piece => piece.Way < 0);
        if (hasRightToLeft) ArrangeDirections(line.Pieces);
        mLines.Add(line);
        return new(start: line.End);
    }

    /// <summary>Moves the pieces of a line, which stand in the order of the text, to where they appear on the screen.</summary>
    void ArrangeDirections(List<Piece> pieces)
    {
        var places = pieces.ConvertAll(piece => (piece.X, piece.Width, piece.Way));
        TextOrder.Arrange(places, TextOrder.WayOf(mText.Text), (i, left) => pieces[i].X = left);
    }

    /// <summary>Splits a word that is wider than a line into parts that fit, between whole characters.</summary>
    IEnumerable<Word> Cut(Word word, float width)
    {
        // Without the spaces after the word, which word.End includes.
        int end = word.Pieces.Count > 0 ? word.Pieces[^1].End : word.Start;
        int[] letterStarts = StringInfo.ParseCombiningCharacters(mText.Text[word.Start..end]);
        // Indexes in the whole text at which a part may begin or end.
        int[] borders = [.. letterStarts.Select(start => word.Start + start), end];
        int first = 0;
        while (first < borders.Length - 1)
        {
            int last = LastFitting(borders, first, width);
            var pieces = Shape(borders[first], borders[last]);
            float partWidth = pieces.Sum(piece => piece.Width);
            // Only the last part keeps what follows the word: its spaces or a line break.
            bool isLastPart = last == borders.Length - 1;
            yield return isLastPart
                ? word with { Pieces = pieces, Width = partWidth, Start = borders[first] }
                : new(pieces, partWidth, SpaceAfter: 0, borders[first], borders[last], EndsLine: false);
            first = last;
        }
    }

    /// <summary>Finds the last border up to which the text fits into a width. There is at least one character before it, however narrow the line is.</summary>
    int LastFitting(int[] borders, int first, float width)
    {
        int fits = first + 1, tooMany = borders.Length;
        while (tooMany - fits > 1)
        {
            int middle = (fits + tooMany) / 2;
            if (Shape(borders[first], borders[middle]).Sum(piece => piece.Width) <= width) fits = middle;
            else tooMany = middle;
        }
        return fits;
    }

    List<Word> Split()
    {
        var words = new List<Word>();
        var text = mText.Text;
        int start = 0;
        while (start < text.Length)
        {
            int wordEnd = start;
            while (wordEnd < text.Length && !EndsWord(text[wordEnd], isFirst: wordEnd == start)) wordEnd++;
            int end = wordEnd;
            while (end < text.Length && text[end] == ' ') end++;
            bool endsLine = end < text.Length && text[end] == '\n';
            var pieces = Shape(start, wordEnd);
            float width = 0;
            foreach (var piece in pieces) width += piece.Width;
            float spaceAfter = end > wordEnd ? Shape(wordEnd, end).Sum(p => p.Width) : 0;
            words.Add(new(pieces, width, spaceAfter, start, end, endsLine));
            start = endsLine ? end + 1 : end;
        }
        return words;
    }

    static bool EndsWord(char c, bool isFirst) => c is ' ' or '\n' || (!isFirst && IsWide(c));

    // Chinese and Japanese text may wrap between any two characters.
    static bool IsWide(char c) => c is (>= '\u3040' and <= '\u9FFF') or (>= '\uFF00' and <= '\uFFEF');

    List<Piece> Shape(int start, int end)
    {
        var pieces = new List<Piece>();
        int i = start;
        while (i < end)
        {
            int endOfMark = Math.Min(end, mText.EndOfMark(i));
            var mark = mText.MarkAt(i);
            bool isBold = mLook.Bold || mark.Bold;
            bool isItalic = mLook.Italic || mark.Italic || mLook.Style.Italic;
            int weight = isBold ? Math.Max(mLook.Style.Weight, 700) : mLook.Style.Weight;
            var font = mLook.Font ?? Font.Roboto(weight, isItalic);
            while (i < endOfMark)
            {
                var (fontOfRun, length) = RunOf(font, i, endOfMark);
                if (fontOfRun != null) pieces.Add(Shape(fontOfRun, i, length, mark));
                i += length;
            }
        }
        return pieces;
    }

    /// <summary>Finds the font for the next letters, and how many of them it can draw. Letters that no font has are left out: their font is null.</summary>
    (Font? Font, int Length) RunOf(Font wanted, int start, int stop)
    {
        var font = FontAt(start, wanted);
        int end = start + LengthAt(start);
        while (end < stop && (BelongsToLetterBefore(end) || FontAt(end, wanted) == font)) end += LengthAt(end);
        return (font, end - start);
    }

    /// <summary>The wanted font if it has the character at an index, else another one; null if no font has it.</summary>
    Font? FontAt(int index, Font wanted)
    {
        int codePoint = CodePointAt(index);
        if (wanted.Has(codePoint)) return wanted;
        // No other font is searched for control characters, or for joiners and the like without a character before them.
        if (char.IsControl(mText.Text[index]) || BelongsToLetterBefore(index)) return null;
        return Font.For(codePoint);
    }

    int CodePointAt(int index) => char.IsSurrogatePair(mText.Text, index) ? char.ConvertToUtf32(mText.Text, index) : mText.Text[index];

    /// <summary>Number of chars that form the character at an index.</summary>
    int LengthAt(int index) => char.IsSurrogatePair(mText.Text, index) ? 2 : 1;

    /// <summary>Whether a character only changes the one before it, as joiners, variation selectors and skin tones do.</summary>
    bool BelongsToLetterBefore(int index) => CodePointAt(index) is 0x200D or (>= 0xFE00 and <= 0xFE0F) or (>= 0x1F3FB and <= 0x1F3FF);

    Piece Shape(Font font, int start, int length, MarkedText.Mark mark)
    {
        // A size in the markup is meant for text of the style's own size.
        float size = mark.Size > 0 ? mark.Size * mLook.Size / mLook.Style.Size : mLook.Size;
        var drawn = font.OfSize(size);
        var shaped = font.Shaper.Shape(mText.Text.Substring(start, length), drawn);
        var glyphs = new ushort[shaped.Codepoints.Length];
        var points = shaped.Points;
        float spacing = mLook.Style.Spacing * mLook.Size / mLook.Style.Size;
        for (int i = 0; i < glyphs.Length; i++)
        {
            // After shaping, these are numbers of glyphs, despite their name.
            glyphs[i] = (ushort)shaped.Codepoints[i];
            points[i].X += spacing * i;
        }
        return new(start, length, glyphs, shaped.Clusters, points, drawn, shaped.Width + spacing * glyphs.Length, mark.Color)
        {
            Way = TextOrder.WayOf(mText.Text.AsSpan(start, length)),
            IsColored = font.IsColored,
        };
    }

    /// <summary>Distance from the left end of a line to the beginning of a letter.</summary>
    static float XOf(Line line, int index)
    {
        Piece? last = null;
        foreach (var piece in line.Pieces)
        {
            if (index < piece.Start) break;
            if (index < piece.End) return XIn(piece, index - piece.Start);
            last = piece;
        }
        if (last == null) return 0;
        // The spaces after a word belong to no piece, so they are counted from the end of the last one.
        float spaces = last.Font.MeasureText(" ") * (index - last.End);
        return last.Way < 0 ? last.X - spaces : last.X + last.Width + spaces;
    }

    /// <summary>Distance from the left end of the line to the beginning of a letter of this piece.</summary>
    static float XIn(Piece piece, int letter)
    {
        // The clusters count bytes, so the result is only exact if no letter outside ASCII comes before.
        if (piece.Way < 0)
        {
            // From right to left, a letter begins where the letter before it in the text has its left edge.
            int before = Array.FindIndex(piece.Clusters, cluster => cluster < letter);
            return piece.X + (before < 0 ? piece.Width : piece.Points[before].X);
        }
        int glyph = Array.FindIndex(piece.Clusters, cluster => cluster >= letter);
        if (glyph >= 0) return piece.X + piece.Points[glyph].X;
        // The letter shares the last glyph with the one before it, and has no position of its own. From here to the end, each letter counts as wide as a space.
        int lettersToEnd = piece.Length - letter;
        return piece.X + piece.Width - piece.Font.MeasureText(" ") * lettersToEnd;
    }
}
