using System.Text.Json.Nodes;
using Engine;

namespace Quorrels;

/// <summary>
/// Describes how a node looks, apart from its position: text, image, fill, angle, colour and so on. Values are rounded, so that small movements such
/// as breathing change nothing.
/// </summary>
static class Appearance
{
    /// <summary>Steps to which values are rounded: angles in degrees, and shares of fill and opacity.</summary>
    const float kAngleStep = 5, kShareStep = 0.05f;

    /// <summary>Greatest value of a colour channel, which is written as one hexadecimal digit.</summary>
    const float kMaxShade = 15;

    internal static JsonObject Of(Node node)
    {
        var seen = new JsonObject();
        foreach (var component in node.ComponentList)
        {
            if (component is not Graphic { IsShown: true } graphic) continue;
            Describe(graphic, seen);
            string color = RgbOf(graphic.Color);
            if (graphic.IsColored && color != "FFF") seen["color"] = color;
            double alpha = Rounded(graphic.Alpha, kShareStep);
            if (alpha != 1) seen["alpha"] = alpha;
        }
        // If a graphic on the node is transparent, too, only the group's opacity is reported.
        if (node.Get<FadeGroup>() is { Enabled: true, Alpha: < 1 } group) seen["alpha"] = Rounded(group.Alpha, kShareStep);
        double angle = Rounded(node.Angle, kAngleStep) % 360;
        if (angle != 0) seen["angle"] = angle;
        if (node.Scale.X < 0) seen["mirrored"] = true;
        return seen;
    }

    static void Describe(Graphic graphic, JsonObject seen)
    {
        switch (graphic)
        {
            case Label label:
                AddText(label.Text, seen);
                AddStyle(label.Style, seen);
                break;
            case Image image:
                if (image.Sprite is { Name.Length: > 0 } picture) seen["shows"] = picture.Name;
                if (image.Type == ImageType.Filled) seen["fill"] = Rounded(image.Fill, kShareStep);
                break;
            case Slider slider:
                seen["fill"] = Rounded(slider.Share, kShareStep);
                AddStyle(slider.Style, seen);
                AddOff(graphic, slider.Interactable, seen);
                break;
            case Toggle toggle:
                seen["on"] = toggle.IsOn;
                AddOff(graphic, toggle.Interactable, seen);
                break;
            case InputField field:
                AddText(field.Text, seen);
                AddOff(graphic, field.Interactable, seen);
                break;
            case Panel panel:
                AddStyle(panel.Style, seen);
                if (panel.Face is { } face) seen["color"] = RgbOf(face);
                if (panel is Button button) Describe(button, seen);
                break;
            case Skeleton { Data: { } figure } skeleton:
                seen["shows"] = figure.Name;
                seen["wears"] = skeleton.Worn;
                break;
        }
    }

    static void Describe(Button button, JsonObject seen)
    {
        string text = button.Text != "" ? button.Text : Texts.Find(button.Term) ?? "";
        AddText(text, seen);
        if (button.Icon is { } icon) seen["shows"] = icon.Name;
        AddOff(button, button.Interactable, seen);
    }

    static void AddText(string text, JsonObject seen)
    {
        if (text != "") seen["text"] = text;
    }

    static void AddStyle(string style, JsonObject seen)
    {
        if (style != "") seen["style"] = style;
    }

    static void AddOff(Graphic widget, bool isInteractable, JsonObject seen)
    {
        if (!isInteractable || !FadeGroup.IsInteractable(widget.Node)) seen["off"] = true;
    }

    /// <summary>Rounds to a multiple of the step. The second rounding removes the inaccuracy of the product.</summary>
    static double Rounded(float value, float step) => Math.Round(MathF.Round(value / step) * step, 2);

    /// <summary>The colour in short form, with one hexadecimal digit for each channel, such as FD8.</summary>
    static string RgbOf(Color color) => $"{Digit(color.R)}{Digit(color.G)}{Digit(color.B)}";

    static char Digit(float part) => "0123456789ABCDEF"[(int)MathF.Round(Math.Clamp(part, 0, 1) * kMaxShade)];
}
