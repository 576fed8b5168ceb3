using Arena;
using Engine;
using SkiaSharp;

namespace Quorrels;

/// <summary>Takes the screen apart from front to back, and finds texts, figures and important images that something else hides.</summary>
sealed class PictureCheck
{
    /// <summary>Once this share of the window is covered, everything farther behind belongs to another screen.</summary>
    const float kScreenHidden = 0.97f;

    /// <summary>Opacity below which an element is fading in or out.</summary>
    const float kMinOpacity = 0.5f;

    /// <summary>Largest share of an image with <see cref="MustShow"/> that may be hidden.</summary>
    const float kMaxPictureHidden = 0.05f;

    /// <summary>Largest share of a face that may be hidden.</summary>
    const float kMaxFaceHidden = 0.2f;

    /// <summary>Shares of the local player's figure that may be hidden, and that may be outside the window.</summary>
    const float kMaxFigureHidden = 0.12f, kMaxFigureOutside = 0.15f;

    /// <summary>Stands for the height of the letters if an element has none.</summary>
    const float kNoLetters = 0;

    readonly FrameParts mFrame = new();
    readonly List<FramePart> mParts;

    /// <summary>Bitmap on which each part is drawn alone when it is checked.</summary>
    readonly SKBitmap mSheet;
    readonly SKCanvas mCanvas;

    /// <summary>What the parts in front of the current one hide.</summary>
    readonly Cover mCover;
    readonly List<Finding> mFindings;
    readonly List<Label> mReadableLabels = [];
    readonly Dictionary<Graphic, SKRect> mInkAreas = [];
    readonly Node? mMe;

    PictureCheck(List<Finding> findings, Node? me)
    {
        mFindings = findings;
        mMe = me;
        mParts = mFrame.Take();
        var size = Screen.Pixels;
        mSheet = new SKBitmap(new SKImageInfo((int)size.X, (int)size.Y, SKColorType.Rgba8888, SKAlphaType.Premul));
        mCanvas = new SKCanvas(mSheet);
        mCover = new Cover(mSheet.Width, mSheet.Height);
    }

    /// <param name="me">The local player's figure; null if there is none.</param>
    /// <returns>The parts that the player can use, from the hindmost one on, and the area that each text and important image covers.</returns>
    internal static (List<FramePart> Parts, Dictionary<Graphic, SKRect> Letters) Run(List<Finding> findings, Node? me)
    {
        var check = new PictureCheck(findings, me);
        using (check.mSheet)
        using (check.mCanvas)
        {
            int hindmost = check.LookBehindEach();
            var parts = check.mParts[hindmost..];
            new GroundCheck(check.mFrame, check.mSheet, check.mCanvas).Run(parts, check.mInkAreas, findings);
            return (parts, check.mInkAreas);
        }
    }

    /// <summary>Checks the parts from front to back, until everything behind belongs to another screen.</summary>
    /// <returns>Index of the hindmost part that the player can use.</returns>
    int LookBehindEach()
    {
        var seen = SKRectI.Round(Renderer.Place.Seen);
        // Parts behind all texts and figures, such as the ground, can't hide any. If there are no texts and figures, all parts are checked.
        int lastToCheck = Math.Max(0, mParts.FindIndex(part => part.Graphic is Label or Skeleton));
        for (int i = mParts.Count - 1; i >= lastToCheck; i--)
        {
            var part = mParts[i];
            var reach = part.Reach;
            // A part of unknown size may cover the whole window.
            var box = reach.IsEmpty ? seen : SKRectI.Ceiling(reach, outwards: true);
            if (!box.IntersectsWith(seen)) continue;
            box.Intersect(seen);
            DrawAlone(part, box);
            if (part.Strength > kMinOpacity) LookAt(part, box);
            if (part.IsDarkOverlay) return i;
            // Particles hide something only for a moment.
            if (part.Graphic is not Particles) mCover.Add(mSheet, box, number: i + 1);
            if (mCover.Hidden > kScreenHidden * seen.Width * seen.Height) return i;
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
        var ink = new VisiblePixels(mSheet, box, kNoLetters);
        // Elements inside the image belong to it, and so don't hide it.
        ink.Read(mCover, by => !Elements.IsAtOrBelow(NodeOf(by), part.Graphic.Node) && IsMissed(part, PartOf(by)));
        mInkAreas[part.Graphic] = ink.Box;
        if (ink.Hidden > kMaxPictureHidden) Add("covered", part.Graphic.Node, text: "", ink.By, ink.Hidden, ink.Box);
    }

    void LookAtWords(FramePart part, Label label, SKRectI box)
    {
        float letterHeight = label.Fitted.Size * part.Scale;
        var ink = new VisiblePixels(mSheet, box, letterHeight);
        ink.Read(mCover, by => IsMissed(part, PartOf(by)));
        mInkAreas[label] = ink.Box;
        if (!ink.IsSpoilt) mReadableLabels.Add(label);
        else if (!IsRepeatedInFront(label)) Add("covered", label.Node, label.Text, ink.By, ink.Hidden, ink.Box);
    }

    void LookAtFigure(FramePart part, Skeleton figure, SKRectI box)
    {
        var place = Painter.ToSkia(part.Placing);
        if (figure.Face is { IsEmpty: false } face) LookAtArea("face", SKRectI.Ceiling(place.MapRect(face)), kMaxFaceHidden);
        if (IsMine(figure))
        {
            LookAtArea("me", box, kMaxFigureHidden);
            var body = place.MapRect(figure.Body);
            if (WordCheck.Outside(body) is > kMaxFigureOutside and var share) mFindings.Add(new("outside", figure.Node, Text: "", By: null, share, body));
        }

        void LookAtArea(string what, SKRectI area, float maxHidden)
        {
            if (!area.IntersectsWith(box)) return;
            area.Intersect(box);
            var ink = new VisiblePixels(mSheet, area, kNoLetters);
            ink.Read(mCover, by => IsMissed(part, PartOf(by)));
            if (ink.Hidden > maxHidden) Add(what, figure.Node, text: "", ink.By, ink.Hidden, ink.Box);
        }
    }

    /// <summary>Whether it is a fault that the upper part hides something of the lower one.</summary>
    bool IsMissed(in FramePart lower, in FramePart upper)
    {
        // Figures may stand in front of each other, and one that stands in front of something else will walk on.
        if (upper.Graphic is Skeleton && (upper.InWorld || lower.Graphic is Skeleton)) return false;
        // Names and shadows move on with their players.
        bool isOfPlayer = PlayerFigures.Of(lower.Graphic.Node) != null;
        if (lower.InWorld && !isOfPlayer && PlayerFigures.Of(upper.Graphic.Node) != null) return false;
        // A figure that walks behind a tree or a wall comes out again, and so does its name.
        bool isOfFigure = isOfPlayer || lower.Graphic is Skeleton;
        if (isOfFigure && upper.Graphic.Node.GetAbove<MapView>() != null) return false;
        // Other players may run behind the panels of a match. But in a lobby they stand still, and their names must be readable.
        bool isBehindPanel = lower.InWorld && !upper.InWorld;
        if (isBehindPanel && !IsMine(lower.Graphic) && !PlayerFigures.IsLobbyName(lower.Graphic)) return false;
        return !Covering.IsMeant(upper.Graphic.Node, lower.Graphic.Node, IsMine(lower.Graphic));
    }

    bool IsMine(Graphic graphic) => mMe != null && Elements.IsAtOrBelow(graphic.Node, mMe);

    /// <summary>
    /// Whether a readable label in front shows the same text in the same place. Outlines and shadows of large texts have labels of their own, and so has the
    /// knob of a switch.
    /// </summary>
    bool IsRepeatedInFront(Label label) => mReadableLabels.Exists(other => other.Text == label.Text && other.Bounds.Overlaps(label.Bounds));

    /// <summary>The part with this number in the <see cref="Cover"/>, where the first part has the number 1.</summary>
    FramePart PartOf(int by) => mParts[by - 1];

    Node NodeOf(int by) => PartOf(by).Graphic.Node;

    void Add(string what, Node node, string text, int by, float share, SKRect box) =>
        mFindings.Add(new(what, node, text, NodeOf(by), share, box));
}
