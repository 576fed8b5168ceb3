using System.Numerics;

namespace Engine;

/// <summary>Shows a part of the world in the window, or on a texture.</summary>
public class Camera : Component
{
    static readonly List<Camera> sOn = [];

    /// <summary>The first enabled one without a <see cref="Target"/>.</summary>
    public static Camera? Main
    {
        get
        {
            Camera? main = null;
            foreach (var camera in sOn)
                if (camera.Target == null && (main == null || Node.Compare(camera.Node, main.Node) < 0)) main = camera;
            return main;
        }
    }

    internal static IReadOnlyList<Camera> All => sOn;

    /// <summary>Half the height it sees.</summary>
    public float Size { get; set; } = 5;
    public Layers Sees { get; set; } = Layers.All;
    public Color Background { get; set; } = new(0, 0, 0);
    public Texture? Target { get; set; }

    /// <summary>What it sees of the world.</summary>
    public Box View
    {
        get
        {
            var half = new Vector2(Size * Aspect, Size);
            var at = Node.WorldPosition;
            return new(at.X - half.X, at.Y - half.Y, half.X * 2, half.Y * 2);
        }
    }

    float Aspect => Target is { } target ? (float)target.Width / target.Height : Screen.Aspect;

    /// <summary>Of its picture, in canvas units or the texture's pixels.</summary>
    Vector2 Picture => Target is { } target ? new(target.Width, target.Height) : Screen.Size;

    /// <summary>The point of the canvas where a point of the world is seen.</summary>
    public Vector2 ToScreen(Vector2 world) => Vector2.Transform(world, Seeing);

    /// <summary>The point of the world at a point of the canvas.</summary>
    public Vector2 ToWorld(Vector2 screen) => Matrix3x2.Invert(Seeing, out var back) ? Vector2.Transform(screen, back) : default;

    /// <summary>Where a box of the world is seen on the canvas, by a camera that is not turned.</summary>
    public Box BoxOnScreen(Box world) => Box.Between(ToScreen(world.Low), ToScreen(world.High));

    /// <summary>The way back.</summary>
    public Box BoxInWorld(Box screen) => Box.Between(ToWorld(screen.Low), ToWorld(screen.High));

    /// <summary>0,0 the lower left corner of its picture, 1,1 the upper right.</summary>
    public Vector2 ToView(Vector2 world) => ToScreen(world) / Picture;

    /// <summary>From the world to its picture, y up.</summary>
    internal Matrix3x2 Seeing
    {
        get
        {
            var size = Picture;
            return Matrix3x2.CreateTranslation(-Node.WorldPosition) * Matrix3x2.CreateRotation(-Node.WorldAngle * MathF.PI / 180)
                * Matrix3x2.CreateScale(size.Y / (2 * Math.Max(Size, .0001f))) * Matrix3x2.CreateTranslation(size / 2);
        }
    }

    internal override void SwitchedOn() => sOn.Add(this);
    internal override void SwitchedOff() => sOn.Remove(this);
}
