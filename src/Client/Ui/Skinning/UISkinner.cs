using System.Reflection;
using QZ.UI;

namespace Client;

/// <summary>Gives the elements of a template the looks of the skin.</summary>
public abstract class UISkinner : Component
{
    const BindingFlags kFields = BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic;

    protected static UIData SkinData => QZ.UI.SkinManager.SkinData;

    protected override void OnFirstFrame() => OnInit();

    public virtual void OnInit() => ApplySkin();

    public virtual void ApplySkin()
    {
        foreach (var field in GetType().GetFields(kFields))
            if (field.GetCustomAttribute<LookAttribute>() is { } look) Dress(field.GetValue(this), look.Entry);
    }

    public static void SetImageData(Graphic element, ImageData? data)
    {
        if (data == null) return;
        if (data.sourceImage != null && element is Image image) image.Sprite = Content.Get<Sprite>(data.sourceImage);
        if (data.color != null) element.Color = Tarsel.Util.GetColor(data.color);
        SetEffects(element, data.shadowColor, data.oultlineColor);
    }

    public static void SetTextData(Label element, TextData? data)
    {
        if (data == null) return;
        element.Bold = data.bold ?? element.Bold;
        element.Italic = data.italic ?? element.Italic;
        if (data.color != null) element.Color = Tarsel.Util.GetColor(data.color);
        SetEffects(element, data.shadowColor, data.oultlineColor);
    }

    static void Dress(object? element, string entry)
    {
        switch (element)
        {
            case Label label: SetTextData(label, SkinData.Texts.GetValueOrDefault(entry)); break;
            case Graphic graphic: SetImageData(graphic, SkinData.Images.GetValueOrDefault(entry)); break;
            case TabGroup tabs when SkinData.Tabs.TryGetValue(entry, out var look): tabs.SetTabButtonProperties(look.ToTabs()); break;
            case System.Collections.IEnumerable list:
                foreach (var one in list) Dress(one, entry);
                break;
        }
    }

    static void SetEffects(Graphic element, string? shadow, string? outline)
    {
        foreach (var effect in element.Node.GetAllBelow<Shadow>())
        {
            var color = effect is Outline ? outline : shadow;
            if (effect.Node == element.Node && color != null) effect.Color = Tarsel.Util.GetColor(color);
        }
    }
}
