/*
 * Fills a header row from HeaderData: SetData passes on text and colours, and SetHeader fits the
 * background to the text.
 */
using Client;

namespace VelMora.UI;

/// <summary>Row with the name of a section, on a background as wide as the text.</summary>
public sealed class CellViewHeader : BaseCellView
{
    const float kPadding = 30;

    [Engine.Field] Engine.Label headerText = null!;
    [Engine.Field] Engine.Graphic textBGImage = null!;

    public override void SetData(Data? data)
    {
        base.SetData(data);
        // Other data leaves the previous text and colours in place.
        if (data is not HeaderData header) return;
        SetHeader(header.Header);
        headerText.Color = header.HeaderTextColor;
        SetHeaderBGColor(header.HeaderBGColor);
    }

    public void SetHeader(string header)
    {
        headerText.Text = header;
        // Measured after the text is set: a text 200 wide gets a background of 230.
        textBGImage.Rect.Size = textBGImage.Rect.Size with { X = headerText.WantedWidth + kPadding };
    }

    public void SetHeaderBGColor(Engine.Color color) => textBGImage.Color = color;
}
