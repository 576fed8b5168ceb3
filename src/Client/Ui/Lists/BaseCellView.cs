using Client;

namespace VelMora.UI;

/// <summary>Base class for the cells of lists.</summary>
public class BaseCellView : Engine.Cell
{
    [Engine.Field] protected Engine.Graphic? BG;
    protected Data? data;

    public virtual void SetData(Data? data) => this.data = data;

    public void SetBGColor(Engine.Color color)
    {
        if (BG != null) BG.Color = color;
    }
}
