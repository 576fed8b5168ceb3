namespace Client;

/// <summary>Icon beside a chat message, in the colour of its sender, with the little figure that represents them in classic modes.</summary>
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

    /// <summary>Shows only the colour. In actor-component rooms players look like their heroes, and there is no little figure.</summary>
    public void SetACSPlayer(Color color)
    {
        mCard.Color = color;
        mFigure.Node.Active = false;
    }
}
