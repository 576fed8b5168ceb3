using System.Text.Json.Nodes;
using Engine;

namespace Quorrels;

/// <summary>
/// What a node tells the eye besides its place: words, picture, how full, how turned, in which colour. Rounded, so that a breath changes nothing.
/// </summary>
static class Appearance
{
    /// <summary>Degrees, shares of a filling and of opacity, and shades of each part of a colour.</summary>
    const float kTurn = 5, kShare = 0.05f, kShades = 15;

    internal static JsonObject Of(Node node)
    {
        var seen = new JsonObject();
        foreach (var component in node.ComponentList)
        {
            if (component is not Graphic { IsShown: true } graphic) continue;
            Tell(graphic, seen);
            if (graphic.IsColored && RgbOf(graphic.Color) is var color and not "FFF") seen["color"] = color;
            if (Rounded(graphic.Alpha, kShare) is var alpha and not 1) seen["alpha"] = alpha;
        }
        if (node.Get<FadeGroup>() is { Enabled: true, Alpha: < 1 } group) seen["alpha"] = Rounded(group.Alpha, kShare);
        if (Rounded(node.Angle, kTurn) % 360 is var angle and not 0) seen["angle"] = angle;
        if (node.Scale.X < 0) seen["mirrored"] = true;
        return seen;
    }

    static void Tell(Graphic graphic, JsonObject seen)
    {
        switch (graphic)
        {
            case Label label:
                TellText(label.Text, seen);
                TellStyle(label.Style, seen);
                break;
            case Image image:
                if (image.Sprite is { Name.Length: > 0 } picture) seen["shows"] = picture.Name;
                if (image.Type == ImageType.Filled) seen["fill"] = Rounded(image.Fill, kShare);
                break;
            case Slider slider:
                seen["fill"] = Rounded(slider.Share, kShare);
                TellStyle(slider.Style, seen);
                TellOff(graphic, slider.Interactable, seen);
                break;
            case Toggle toggle:
                seen["on"] = toggle.IsOn;
                TellOff(graphic, toggle.Interactable, seen);
                break;
            case InputField field:
                TellText(field.Text, seen);
                TellOff(graphic, field.Interactable, seen);
                break;
            case Panel panel:
                TellStyle(panel.Style, seen);
                if (panel.Face is { } face) seen["color"] = RgbOf(face);
                if (panel is Button button) Tell(button, seen);
                break;
            case Skeleton { Data: { } figure } skeleton:
                seen["shows"] = figure.Name;
                seen["wears"] = skeleton.Worn;
                break;
        }
    }

    static void Tell(Button button, JsonObject seen)
    {
        TellText(button.Text != "" ? button.Text : Texts.Find(button.Term) ?? "", seen);
        if (button.Icon is { } icon) seen["shows"] = icon.Name;
        TellOff(button, button.Interactable, seen);
    }

    static void TellText(string text, JsonObject seen)
    {
        if (text != "") seen["text"] = text;
    }

    static void TellStyle(string style, JsonObject seen)
    {
        if (style != "") seen["style"] = style;
    }

    static void TellOff(Graphic widget, bool answers, JsonObject seen)
    {
        if (!answers || !FadeGroup.IsInteractable(widget.Node)) seen["off"] = true;
    }

    static double Rounded(float value, float step) => Math.Round(MathF.Round(value / step) * step, 2);

    /// <summary>As designers write short colours: one digit for each part.</summary>
    static string RgbOf(Color color) => $"{Digit(color.R)}{Digit(color.G)}{Digit(color.B)}";

    static char Digit(float part) => "0123456789ABCDEF"[(int)MathF.Round(Math.Clamp(part, 0, 1) * kShades)];
}
