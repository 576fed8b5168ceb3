using Client;

namespace VelMora.UI;

/// <summary>The name of a section, on a slate as wide as its words.</summary>
public sealed class CellViewHeader : BaseCellView
{
    const float kMargins = 30;

    [Engine.Field] Engine.Label headerText = null!;
    [Engine.Field] Engine.Graphic textBGImage = null!;

    public override void SetData(Data? data)
    {
        base.SetData(data);
        if (data is not HeaderData header) return;
        SetHeader(header.Header);
        headerText.Color = header.HeaderTextColor;
        SetHeaderBGColor(header.HeaderBGColor);
    }

    public void SetHeader(string header)
    {
        headerText.Text = header;
        textBGImage.Rect.Size = textBGImage.Rect.Size with { X = headerText.WantedWidth + kMargins };
    }

    public void SetHeaderBGColor(Engine.Color color) => textBGImage.Color = color;
}
