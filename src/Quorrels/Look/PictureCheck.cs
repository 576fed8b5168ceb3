using Engine;
using SkiaSharp;

namespace Quorrels;

/// <summary>Takes the picture apart from front to back and finds words and faces that something else hides.</summary>
sealed class PictureCheck
{
    /// <summary>A veil as dark as that leaves the player nothing to do behind it.</summary>
    const float kVeil = 0.3f;

    /// <summary>What is fainter is on its way in or out.</summary>
    const float kFaint = 0.5f;

    /// <summary>So much of a face may be hidden, and so much of my whole figure; so much of that may stand outside the window.</summary>
    const float kFaceHidden = 0.25f, kFigureHidden = 0.4f, kFigureOutside = 0.3f;

    readonly FrameParts mFrame = new();
    readonly List<FramePart> mParts;
    readonly SKBitmap mSheet;
    readonly SKCanvas mCanvas;
    readonly Cover mCover;
    readonly List<Finding> mFindings;
    readonly Node? mMe;

    PictureCheck(List<Finding> findings, Node? me)
    {
        (mFindings, mMe) = (findings, me);
        mParts = mFrame.Take();
        var size = Screen.Pixels;
        mSheet = new SKBitmap(new SKImageInfo((int)size.X, (int)size.Y, SKColorType.Rgba8888, SKAlphaType.Premul));
        mCanvas = new SKCanvas(mSheet);
        mCover = new Cover(mSheet.Width, mSheet.Height);
    }

    /// <param name="me">My own figure, if there is one.</param>
    /// <returns>All parts that can be used: those before the veil.</returns>
    internal static List<FramePart> Run(List<Finding> findings, Node? me)
    {
        // all pictures are read, and names have found their place
        Renderer.Draw();
        var check = new PictureCheck(findings, me);
        using (check.mSheet)
        using (check.mCanvas)
            return check.mParts[check.LookBehindEach()..];
    }

    /// <returns>The number of the veil, or 0.</returns>
    int LookBehindEach()
    {
        var seen = SKRectI.Round(Renderer.Place.Seen);
        // what lies behind all words and figures, such as the ground, hides none
        int last = mParts.FindIndex(part => part.Graphic is Label or Skeleton);
        for (int i = mParts.Count - 1; i >= Math.Max(0, last); i--)
        {
            var part = mParts[i];
            var reach = part.Reach;
            var box = reach.IsEmpty ? seen : SKRectI.Ceiling(reach, true);
            if (!box.IntersectsWith(seen)) continue;
            box.Intersect(seen);
            DrawAlone(part, box);
            if (part.Strength > kFaint) LookAt(part, box);
            if (IsVeil(part)) return i;
            if (part.Graphic is not Particles) mCover.Add(mSheet, box, i + 1);
        }
        return 0;
    }

    void DrawAlone(in FramePart part, SKRectI box)
    {
        mCanvas.Save();
        mCanvas.ClipRect(box);
        mCanvas.Clear(SKColors.Transparent);
        mFrame.Draw(mCanvas, part);
        mCanvas.Restore();
    }

    void LookAt(in FramePart part, SKRectI box)
    {
        if (part.Graphic is Label { Text: not "" } label) LookAtWords(part, label, box);
        else if (part.Graphic is Skeleton figure) LookAtFigure(part, figure, box);
    }

    void LookAtWords(in FramePart part, Label label, SKRectI box)
    {
        float letter = label.Fitted.Size * part.Scale;
        var ink = new Ink(mSheet, box, letter);
        Node words = label.Node;
        ink.Read(mCover, by => !IsTwin(mParts[by - 1].Graphic, label) && !Covering.IsMeant(Above(by), words));
        if (ink.IsSpoilt) Add("covered", words, label.Text, ink.By, ink.Hidden, ink.Box);
    }

    void LookAtFigure(in FramePart part, Skeleton figure, SKRectI box)
    {
        var place = Painter.ToSkia(part.Placing);
        bool isMine = mMe != null && Elements.IsAtOrBelow(figure.Node, mMe);
        if (figure.Face is { IsEmpty: false } face) LookAtSkin("face", SKRectI.Ceiling(place.MapRect(face)), kFaceHidden);
        if (isMine)
        {
            LookAtSkin("me", box, kFigureHidden);
            var body = place.MapRect(figure.Body);
            if (WordCheck.Outside(body) is > kFigureOutside and var share) mFindings.Add(new("outside", figure.Node, "", null, share, body));
        }

        void LookAtSkin(string what, SKRectI area, float most)
        {
            if (!area.IntersectsWith(box)) return;
            area.Intersect(box);
            var ink = new Ink(mSheet, area, 0);
            ink.Read(mCover, by => mParts[by - 1].Graphic is not Skeleton && !Covering.IsMeant(Above(by), figure.Node));
            if (ink.Hidden > most) Add(what, figure.Node, "", ink.By, ink.Hidden, ink.Box);
        }
    }

    /// <summary>Large words have edges and shadows that are labels of their own.</summary>
    static bool IsTwin(Graphic above, Label label) => above is Label twin && twin.Text == label.Text;

    Node Above(int by) => mParts[by - 1].Graphic.Node;

    void Add(string what, Node node, string text, int by, float share, SKRect box) =>
        mFindings.Add(new(what, node, text, Above(by), share, box));

    /// <summary>It darkens all behind it and takes the taps, so that only what lies before it is in use.</summary>
    static bool IsVeil(in FramePart part) =>
        !part.InWorld && part.Graphic.Touchable && part.Strength >= kVeil && Covering.FillsWindow(part.Graphic.Bounds);
}
