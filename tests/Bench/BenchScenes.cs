using System.Numerics;
using Engine;

namespace Bench;

/// <summary>Simple scenes to measure, with as much in them as a full screen or a full match.</summary>
static class BenchScenes
{
    /// <summary>As many sprites, panels and texts as in <see cref="ReferenceScene"/>, but made of nodes.</summary>
    internal static Node Drawing()
    {
        var root = new Node("Drawing");
        new Node("Camera", root).Add<Camera>().Size = 6;
        var coin = Content.Get<Sprite>("gold");
        for (int i = 0; i < 1700; i++)
        {
            // scattered over the whole view
            float x = i * 37 % 213 / 10f - 10.6f;
            float y = i * 91 % 120 / 10f - 6;
            var image = new Node("Sprite", root) { Position = new(x, y) }.Add<Image>();
            image.Node.Scale = new(.6f, .6f);
            image.Sprite = coin;
            image.Node.Add<Turning>();
        }
        var screen = MakeRect(root, "stretch");
        for (int i = 0; i < 60; i++)
        {
            int row = i / 10, column = i % 10;
            var panel = MakeRect(screen, At(column * 187, row * 172, 270, 135)).Add<Panel>();
            panel.Style = i % 2 == 0 ? "panel" : "primary";
        }
        for (int i = 0; i < 80; i++)
        {
            int row = i / 10, column = i % 10;
            var label = MakeRect(screen, At(column * 187 + 15, row * 132, 180, 48)).Add<Label>();
            label.Style = "label";
            label.Text = $"TEXT {i}";
        }
        return root;
    }

    /// <summary>Forty characters that walk and aim.</summary>
    internal static Node Figures()
    {
        var root = new Node("Figures");
        new Node("Camera", root).Add<Camera>().Size = 10;
        string[] heroes = ["zuzu", "don", "spritz", "snorri", "rocco", "purla", "paprika", "mungo"];
        var data = Content.Get<SkeletonData>("figure");
        for (int i = 0; i < 40; i++)
        {
            int row = i / 10, column = i % 10;
            var figure = new Node("Figure", root) { Position = new(column * 3 - 14, row * 4 - 8) }.Add<Skeleton>();
            figure.Data = data;
            figure.Skin = heroes[i % heroes.Length] + "_primary";
            figure.StartClip = "walk_primary";
            figure.ScaleX = i % 2 == 0 ? 1 : -1;
            figure.Aim("aim_path_primary", i * 4 - 80);
        }
        return root;
    }

    static Node MakeRect(Node parent, string rect)
    {
        var node = new Node("Rect", parent);
        node.Rect ??= new(node);
        node.Rect.CopyFrom(Rect.Parse(rect)!);
        return node;
    }

    static string At(float x, float y, float width, float height) => FormattableString.Invariant($"top-left {x} {-y} {width} {height}");

    /// <summary>Turns its node in every frame, so that the engine can't reuse what it drew in the last one.</summary>
    sealed class Turning : Component
    {
        protected override void OnFrame() => Node.Angle += 1;
    }
}
