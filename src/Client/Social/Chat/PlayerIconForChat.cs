namespace Client;

/// <summary>In whose colour a line is said, and the small figure as which he walks about.</summary>
public sealed class PlayerIconForChat : Component
{
    [Field] Graphic mCard = null!;
    [Field] Image mFigure = null!;
    [Field] Sprite PlayerHead = null!, PlayerGhost = null!;

    public void SetPlayer(Color color, bool isDead)
    {
        mCard.Color = mFigure.Color = color;
        mFigure.Sprite = isDead ? PlayerGhost : PlayerHead;
        mFigure.Node.Active = true;
    }

    /// <summary>Where heroes play as themselves, there is no such figure.</summary>
    public void SetACSPlayer(Color color)
    {
        mCard.Color = color;
        mFigure.Node.Active = false;
    }
}
