using Arena;
using Engine;
using SkiaSharp;

namespace Quorrels;

/// <summary>Takes the picture apart from front to back and finds words and faces that something else hides.</summary>
sealed class PictureCheck
{
    /// <summary>Once so much of the window is hidden, what is behind belongs to another screen.</summary>
    const float kAllHidden = 0.97f;

    /// <summary>What is fainter is on its way in or out.</summary>
    const float kFaint = 0.5f;

    /// <summary>So much of a picture may be hidden of which the player needs all.</summary>
    const float kPictureHidden = 0.05f;

    /// <summary>So much of a face may be hidden, and so much of my whole figure; so much of that may stand outside the window.</summary>
    const float kFaceHidden = 0.2f, kFigureHidden = 0.12f, kFigureOutside = 0.15f;

    readonly FrameParts mFrame = new();
    readonly List<FramePart> mParts;
    readonly SKBitmap mSheet;
    readonly SKCanvas mCanvas;
    readonly Cover mCover;
    readonly List<Finding> mFindings;
    readonly List<Label> mWords = [];
    readonly Dictionary<Graphic, SKRect> mLetters = [];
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
    /// <returns>All parts that are in use, those before the veil, and what the ink of each text and sign covers.</returns>
    internal static (List<FramePart> Parts, Dictionary<Graphic, SKRect> Letters) Run(List<Finding> findings, Node? me)
    {
        var check = new PictureCheck(findings, me);
        using (check.mSheet)
        using (check.mCanvas)
        {
            var parts = check.mParts[check.LookBehindEach()..];
            new GroundCheck(check.mFrame, check.mSheet, check.mCanvas).Run(parts, check.mLetters, findings);
            return (parts, check.mLetters);
        }
    }

    /// <returns>The hindmost part that is in use.</returns>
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
            if (part.IsVeil) return i;
            if (part.Graphic is not Particles) mCover.Add(mSheet, box, i + 1);
            if (mCover.Hidden > kAllHidden * seen.Width * seen.Height) return i;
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
        else if (part.Graphic.Node.Get<MustShow>() != null) LookAtPicture(part, box);
    }

    void LookAtPicture(FramePart part, SKRectI box)
    {
        var ink = new Ink(mSheet, box, 0);
        ink.Read(mCover, by => !Elements.IsAtOrBelow(Above(by), part.Graphic.Node) && IsMissed(part, mParts[by - 1]));
        mLetters[part.Graphic] = ink.Box;
        if (ink.Hidden > kPictureHidden) Add("covered", part.Graphic.Node, "", ink.By, ink.Hidden, ink.Box);
    }

    void LookAtWords(in FramePart part, Label label, SKRectI box)
    {
        float letter = label.Fitted.Size * part.Scale;
        var ink = new Ink(mSheet, box, letter);
        var lower = part;
        ink.Read(mCover, by => IsMissed(lower, mParts[by - 1]));
        mLetters[label] = ink.Box;
        if (!ink.IsSpoilt) mWords.Add(label);
        else if (!IsSaidAbove(label)) Add("covered", label.Node, label.Text, ink.By, ink.Hidden, ink.Box);
    }

    void LookAtFigure(in FramePart part, Skeleton figure, SKRectI box)
    {
        var place = Painter.ToSkia(part.Placing);
        var lower = part;
        if (figure.Face is { IsEmpty: false } face) LookAtSkin("face", SKRectI.Ceiling(place.MapRect(face)), kFaceHidden);
        if (IsMine(figure))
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
            ink.Read(mCover, by => IsMissed(lower, mParts[by - 1]));
            if (ink.Hidden > most) Add(what, figure.Node, "", ink.By, ink.Hidden, ink.Box);
        }
    }

    /// <summary>Whether anybody misses what the upper one hides of the lower one.</summary>
    bool IsMissed(in FramePart lower, in FramePart upper)
    {
        // in a crowd one stands before the other, and whoever stands before a sign goes on
        if (upper.Graphic is Skeleton && (upper.InWorld || lower.Graphic is Skeleton)) return false;
        if (lower.InWorld && People.Of(upper.Graphic.Node) != null && People.Of(lower.Graphic.Node) == null) return false;
        // whoever walks behind a tree or a wall comes out again, and his name with him
        if ((lower.Graphic is Skeleton || People.Of(lower.Graphic.Node) != null) && upper.Graphic.Node.GetAbove<MapView>() != null) return false;
        // where others run under the bars of a match is their affair; in a waiting room they stand, and one wants to know who is there
        if (lower.InWorld && !upper.InWorld && !IsMine(lower.Graphic) && !People.IsWaitingName(lower.Graphic)) return false;
        return !Covering.IsMeant(upper.Graphic.Node, lower.Graphic.Node, IsMine(lower.Graphic));
    }

    bool IsMine(Graphic graphic) => mMe != null && Elements.IsAtOrBelow(graphic.Node, mMe);

    /// <summary>Nobody misses words that stand there once more: large letters have edges and shadows of their own, a switch has a knob.</summary>
    bool IsSaidAbove(Label label) => mWords.Exists(other => other.Text == label.Text && other.Bounds.Overlaps(label.Bounds));

    Node Above(int by) => mParts[by - 1].Graphic.Node;

    void Add(string what, Node node, string text, int by, float share, SKRect box) =>
        mFindings.Add(new(what, node, text, Above(by), share, box));
}
