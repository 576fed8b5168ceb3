namespace Client;

/// <summary>A row of the widget page's list.</summary>
public sealed class WidgetRow : Cell
{
    [Field] Label mNumber = null!;
    [Field] Label mName = null!;

    public void Show(int index, bool isLarge)
    {
        mNumber.Text = $"{index + 1}";
        mName.Text = isLarge ? "A larger row" : "A row";
    }
}
