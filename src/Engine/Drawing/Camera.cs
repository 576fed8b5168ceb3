using System.Numerics;

namespace Engine;

/// <summary>Shows a part of the world in the window, or on a texture.</summary>
public class Camera : Component
{
    static readonly List<Camera> sOn = [];

    /// <summary>The first enabled camera in the tree without a <see cref="Target"/>; null if there is none.</summary>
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

    /// <summary>Half the height of the view, in world units.</summary>
    public float Size { get; set; } = 5;
    public Layers Sees { get; set; } = Layers.All;
    public Color Background { get; set; } = new(0, 0, 0);
    public Texture? Target { get; set; }

    /// <summary>The visible part of the world. Ignores a rotation of the camera.</summary>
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

    /// <summary>Size of the output: in canvas units, or in pixels of the <see cref="Target"/>.</summary>
    Vector2 OutputSize => Target is { } target ? new(target.Width, target.Height) : Screen.Size;

    /// <summary>Converts a point of the world to a point of the canvas, or to a pixel of the <see cref="Target"/>, y up.</summary>
    public Vector2 ToScreen(Vector2 world) => Vector2.Transform(world, ToOutput);

    /// <summary>Converts a point of the canvas to a point of the world.</summary>
    public Vector2 ToWorld(Vector2 screen) => Matrix3x2.Invert(ToOutput, out var back) ? Vector2.Transform(screen, back) : default;

    /// <summary>Converts a box from the world to the canvas. Only correct while the camera is not rotated.</summary>
    public Box BoxOnScreen(Box world) => Box.Between(ToScreen(world.Low), ToScreen(world.High));

    /// <summary>Converts a box from the canvas to the world. Only correct while the camera is not rotated.</summary>
    public Box BoxInWorld(Box screen) => Box.Between(ToWorld(screen.Low), ToWorld(screen.High));

    /// <summary>Converts a point of the world to a position in the view, where 0,0 is the lower left corner and 1,1 the upper right.</summary>
    public Vector2 ToView(Vector2 world) => ToScreen(world) / OutputSize;

    /// <summary>Matrix from world coordinates to those of the output, y up.</summary>
    internal Matrix3x2 ToOutput
    {
        get
        {
            var size = OutputSize;
            float scale = size.Y / (2 * Math.Max(Size, .0001f));
            return Matrix3x2.CreateTranslation(-Node.WorldPosition) * Matrix3x2.CreateRotation(-Node.WorldAngle * MathF.PI / 180)
                * Matrix3x2.CreateScale(scale) * Matrix3x2.CreateTranslation(size / 2);
        }
    }

    internal override void SwitchedOn() => sOn.Add(this);
    internal override void SwitchedOff() => sOn.Remove(this);
}
