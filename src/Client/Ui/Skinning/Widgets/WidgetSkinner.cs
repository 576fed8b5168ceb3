namespace Client;

/// <summary>Applies the skin to a small button of the menus.</summary>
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
        SetImageData(widgetBg, SkinData?.widgetBg.ElementAtOrDefault((int)varient));
        SetImageData(widgetShadowImg, SkinData?.widgetShadowImg.ElementAtOrDefault((int)varient));
        SetWidgetIcon();
    }

    public void SetWidgetIcon()
    {
        string entry = iconType switch
        {
            WidgetType.Chat => "chatIcon",
            WidgetType.Friends => "friendsIcon",
            WidgetType.Shop or WidgetType.Store => "shopIcon",
            WidgetType.MoreGems => "moreGemsIcon",
            WidgetType.Gems => "gemIcon",
            WidgetType.Coins => "coinIcon",
            WidgetType.Social => "socialIcon",
            WidgetType.Server => "serverIcon",
            WidgetType.Settings => "settingsIcon",
            _ => "",
        };
        SetPicture(widgetIcon, ImageAt(entry));
    }
}
