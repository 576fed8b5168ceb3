namespace Client;

/// <summary>A row of the widget page's list.</summary>
public sealed class WidgetRow : Cell
{
    [Field] Label mNumber = null!;
    [Field] Label mName = null!;

    public void Show(int index)
    {
        mNumber.Text = $"{index + 1}";
        mName.Text = index % 10 == 9 ? "A larger row" : "A row";
    }
}
