using Client;

namespace VelMora.UI;

/// <summary>Row at the end of a section, with a button that fetches more.</summary>
public sealed class CellViewFooterWithBtn : CellViewFooter
{
    [Engine.Field] Engine.Button m_rowButton = null!;

    Action? OnRowBtnClicked;

    protected override void OnCreated() => m_rowButton.Tapped += () => OnRowBtnClicked?.Invoke();

    public void SetData(FooterWithBtnRowData footer, Action onRowBtnClicked)
    {
        base.SetData(footer);
        OnRowBtnClicked = onRowBtnClicked;
        m_rowButton.Text = footer.FooterText;
        m_rowButton.Interactable = true;
    }
}
