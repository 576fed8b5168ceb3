using System.Numerics;
using Engine;
using Maps;
using SkiaSharp;

namespace Arena;

/// <summary>An image on a map. Images that stand farther down are drawn in front.</summary>
sealed class StandingPicture : Graphic
{
    /// <summary>Image units per world unit.</summary>
    public const float kImageUnits = MapGround.kPictureUnits / MapGround.kCell;
    const float kFadeSpeed = 6;

    /// <summary>Overlap of repeated images in hundredths of world units. Without it, their transparent rims would show as gaps.</summary>
    const float kOverlap = 2.4f;

    Sprite mSprite = null!;
    MapPicture mPicture = null!;
    MapObject? mThing;
    Matrix3x2 mAxes = Matrix3x2.Identity;
    SKRect mBox;

    /// <summary>Size of the area over which the image is repeated, in hundredths of world units; zero if it is shown once. Only the width matters.</summary>
    Vector2 mRepeatArea;

    /// <summary>True if a repeated image extends to the left of its position, false if to the right.</summary>
    bool mGrowsLeft;

    public StandingPicture() => Touchable = false;

    /// <summary>Clockwise rotation in degrees, in addition to the rotation that the object has in the map.</summary>
    public float Turned { get; private set; }

    internal override SKRect Extent => mBox;

    /// <summary>Creates a node for one part of an image; returns null if the image has no such part.</summary>
    /// <param name="thing">The object to which the image belongs, if any. The parent must then be the node of that object.</param>
    public static StandingPicture? Make(Node parent, MapPicture picture, string part, string layer, MapObject? thing = null)
    {
        if (picture.Art is null || SpriteOf(picture.Art)?.Part(part) is not { } sprite) return null;
        // The image of an object may be sorted as if it stood farther up or down on the map: this many world units, positive upwards.
        float sortShift = thing?.Sort is { } sortedAtY ? sortedAtY - thing.At.Y : 0;
        // The parent of an object's image is at the position of the object already.
        var position = thing is null ? picture.At : new Vector2(0, sortShift);
        var result = new Node(picture.Art, parent) { Position = position }.Add<StandingPicture>();
        result.SortLayer = layer;
        result.mPicture = picture;
        result.mThing = thing;
        if (thing?.Tiled is { } size)
        {
            result.mRepeatArea = size * kUnit;
            result.mGrowsLeft = thing.Grows == "left";
        }
        // The node is shifted, since its position decides what is drawn in front. This moves the image back to the object. In images, y is down.
        var backToObject = Matrix3x2.CreateTranslation(0, sortShift * kUnit);
        result.Show(sprite, AxesOf(picture, thing) * backToObject);
        return result;
    }

    public static Sprite? SpriteOf(string art)
    {
        var sprite = Pictures.Find(art);
        if (sprite is null) Log.Once($"There is no picture {art}");
        return sprite;
    }

    /// <summary>Matrix that converts image units to hundredths of world units. In both, y is down.</summary>
    /// <param name="turned">Degrees clockwise, added to the rotation of the image.</param>
    public static Matrix3x2 AxesOf(MapPicture picture, MapObject? thing = null, float turned = 0)
    {
        var scale = new Vector2(picture.Flip ? -1 : 1, 1) * (kUnit / kImageUnits);
        if (thing is not null) scale *= thing.Mirror * thing.Scale;
        var axes = Matrix3x2.CreateScale(scale) * Matrix3x2.CreateRotation((picture.Turn + turned) * MathF.PI / 180);
        return thing is { Squash: not 1 } ? axes * Matrix3x2.CreateScale(1, thing.Squash) : axes;
    }

    /// <summary>Sets <see cref="Turned"/>. The image is squashed only after the rotation, so that it still seems to lie on the ground.</summary>
    public void Turn(float degrees)
    {
        Turned = degrees;
        // No object that turns is sorted as if it stood elsewhere, so the image needs no shift.
        Show(mSprite, AxesOf(mPicture, mThing, degrees));
    }

    public void FadeTowards(float alpha)
    {
        if (Color.A == alpha) return;
        var step = kFadeSpeed * Clock.Delta;
        Alpha = alpha > Color.A ? MathF.Min(alpha, Color.A + step) : MathF.Max(alpha, Color.A - step);
    }

    /// <summary>Whether the image hides a figure that stands at <paramref name="feet"/>.</summary>
    /// <param name="beside">Distance to either side within which figures count as hidden too.</param>
    public bool Hides(Vector2 feet, float beside = 0)
    {
        // The feet in the coordinates of the image's box: hundredths of world units from the foot of the image, with y down.
        float x = (feet.X - Node.Position.X) * kUnit;
        float y = (Node.Position.Y - feet.Y) * kUnit;
        bool isBehind = y < 0 && y > mBox.Top;
        return isBehind && x > mBox.Left - beside * kUnit && x < mBox.Right + beside * kUnit;
    }

    internal override void Paint(Painter painter)
    {
        if (mRepeatArea == default)
        {
            painter.Quad(mSprite.Texture, mSprite.Area, mSprite.Box, mAxes, Color);
            return;
        }
        // Repeats the image in a row that begins at its position and extends to one side.
        // Such images are never rotated, scaled or shifted, so only the units are converted.
        var area = mSprite.Area;
        float width = mSprite.Box.Width * kUnit / kImageUnits;
        float top = mSprite.Box.Top * kUnit / kImageUnits;
        float bottom = mSprite.Box.Bottom * kUnit / kImageUnits;
        for (float at = 0; at < mRepeatArea.X; at += width - kOverlap)
        {
            // The last image shows only the share that still fits, and is cut off at its far end.
            var share = MathF.Min(1, (mRepeatArea.X - at) / width);
            var part = area;
            SKRect box;
            if (mGrowsLeft)
            {
                part.Left = area.Right - area.Width * share;
                box = new SKRect(-at - width * share, top, -at, bottom);
            }
            else
            {
                part.Right = area.Left + area.Width * share;
                box = new SKRect(at, top, at + width * share, bottom);
            }
            painter.Quad(mSprite.Texture, part, box, Color);
        }
    }

    void Show(Sprite sprite, in Matrix3x2 axes)
    {
        mSprite = sprite;
        mAxes = axes;
        mBox = Painter.ToSkia(axes).MapRect(sprite.Box);
        if (mRepeatArea == default) return;
        float left = mGrowsLeft ? -mRepeatArea.X : 0;
        mBox = SKRect.Create(left, mBox.Top, mRepeatArea.X, mBox.Height);
    }
}
