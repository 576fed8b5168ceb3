namespace Client;

/// <summary>Dresses a small button of the menus.</summary>
public class WidgetSkinner : UISkinner
{
    [Field] protected Graphic? widgetBg;
    [Field] protected Graphic? widgetShadowImg;
    [Look("widgetTxt")] protected Label? widgetTxt;
    [Look("widgetSubTxt")] protected Label? widgetSubTxt;
    [Field] protected Image? widgetIcon;
    [Field] protected WidgetType iconType;
    [Field] protected WidgetVarient varient;

    public override void ApplySkin()
    {
        base.ApplySkin();
        if (widgetBg != null) SetImageData(widgetBg, SkinData.Images.GetValueOrDefault($"widgetBg.{varient}"));
        if (widgetShadowImg != null) SetImageData(widgetShadowImg, SkinData.Images.GetValueOrDefault($"widgetShadowImg.{varient}"));
        SetWidgetIcon();
    }

    public void SetWidgetIcon()
    {
        if (widgetIcon != null && SkinData.Images.GetValueOrDefault($"icon.{iconType}")?.sourceImage is { } icon) widgetIcon.Sprite = Content.Get<Sprite>(icon);
    }
}
