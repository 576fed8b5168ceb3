using System.Reflection;

namespace Client;

/// <summary>Base class for components that apply the skin to the elements of a template.</summary>
public abstract class UISkinner : Component
{
    const BindingFlags kFields = BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic;

    /// <summary>Skin of this template. If there is none, that of the game is used.</summary>
    [Field] protected UIData? SkinData;

    protected override void OnFirstFrame() => OnInit();

    public virtual void OnInit()
    {
        LoadSkin();
        ApplySkin();
    }

    public virtual void ApplySkin()
    {
        foreach (var field in GetType().GetFields(kFields))
            if (field.GetCustomAttribute<LookAttribute>() is { } look) ApplyLook(field.GetValue(this), look.Entry);
    }

    public static void SetImageData(Graphic? element, ImageData? data)
    {
        if (element == null || data == null) return;
        SetPicture(element, data);
        if (element is Image image) image.Type = data.type ?? image.Type;
        if (data.material != null) element.Material = new Material(data.material);
        SetColor(element, data.color);
        SetEffects(element, data);
    }

    public static void SetTextData(Label? element, TextData? data)
    {
        if (element == null || data == null) return;
        SetLetters(element, data);
        SetColor(element, data.color);
        SetEffects(element, data);
    }

    public static void SetShadowData(Shadow effect, Color? color, Vector2? distance)
    {
        effect.Color = color ?? effect.Color;
        effect.Distance = distance ?? effect.Distance;
    }

    public static void SetOutlineData(Outline effect, Color? color, Vector2? distance) => SetShadowData(effect, color, distance);

    protected ImageData? ImageAt(string entry)
    {
        // Some screens ask for an image before the first frame. Texts are only asked for after it.
        LoadSkin();
        return SkinData?.Images.GetValueOrDefault(entry);
    }

    protected TextData? TextAt(string entry) => SkinData?.Texts.GetValueOrDefault(entry);

    /// <summary>Takes the skin of the game if the template has none of its own.</summary>
    void LoadSkin() => SkinData ??= QZ.UI.SkinManager.SkinData;

    protected static void SetPicture(Graphic? element, ImageData? data)
    {
        if (element is Image image && data?.sourceImage != null) image.Sprite = data.sourceImage;
        if (element is Panel surface && data?.style != null) surface.Style = data.style;
    }

    protected static void SetLetters(Label? element, TextData? data)
    {
        if (element == null || data == null) return;
        if (data.style != null) element.Style = data.style;
        if (data.font != null) element.Font = data.font;
        if (data.fontStyle is { } fontStyle)
        {
            element.Bold = fontStyle.HasFlag(FontStyle.Bold);
            element.Italic = fontStyle.HasFlag(FontStyle.Italic);
        }
    }

    protected static void SetColor(Graphic? element, Color? color)
    {
        if (element != null && color != null) element.Color = color.Value;
    }

    /// <summary>Applies the looks of a card's background to its layers: the main image first, then the gradient and the shapes.</summary>
    protected static void SetLayers(ImageGradientData? data, params Graphic?[] layers)
    {
        if (data == null) return;
        ImageData?[] looks = [data.MainImage, data.GradientImage, data.ShapeImage1, data.ShapeImage2, data.ShapeImage3, data.ShapeImage4];
        foreach (var (layer, look) in layers.Zip(looks)) SetImageData(layer, look);
    }

    void ApplyLook(object? element, string entry)
    {
        switch (element)
        {
            case Label label: SetTextData(label, TextAt(entry)); break;
            case Graphic graphic: SetImageData(graphic, ImageAt(entry)); break;
            case TabGroup tabs when SkinData?.Tabs.GetValueOrDefault(entry) is { } look: tabs.SetTabButtonProperties(look); break;
            case CustomizationMenu menu when SkinData?.Tabs.GetValueOrDefault(entry) is { } look:
                menu.SetData(look.selectedFont, look.normalFont, look.selectedFontColor, look.normalFontColor);
                break;
            case System.Collections.IEnumerable list:
                foreach (var item in list) ApplyLook(item, entry);
                break;
        }
    }

    static void SetEffects(Graphic element, ElementLook look)
    {
        // Only the effects of the element itself, not those of nodes below it.
        foreach (var effect in element.Node.GetAllBelow<Shadow>(includeInactive: true).Where(effect => effect.Node == element.Node))
        {
            if (effect is Outline outline) SetOutlineData(outline, look.oultlineColor, look.outline);
            else SetShadowData(effect, look.shadowColor, look.shadow);
        }
    }
}
