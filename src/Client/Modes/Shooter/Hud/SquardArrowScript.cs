using Protocol.Rooms;

namespace Client;

/// <summary>The arrow that points at a squad mate, with their face on it.</summary>
public sealed class SquardArrowScript : Component
{
    [Field] SquadBattleRoyalInfo squadColorInfo = null!;
    [Field] Node mCross = null!;
    [Field] Image imgColor = null!;
    [Field] Image PlayerImage = null!;
    [Field] public Node mArrow = null!;
    [Field] Image imgArrow = null!;
    [Field] Label txtPlayerIndexText = null!;

    public void SetImage(Actor actor)
    {
        PlayerImage.Sprite = HeroFaces.Of(actor);
        txtPlayerIndexText.Text = $"{PlayerPresentation.NumberInMySquad(actor)}";
        imgColor.Color = imgArrow.Color = SquadBattleRoyalInfo.GetTopGredientColors(squadColorInfo.SquadRevealColor, actor);
    }

    /// <summary>Makes the arrow glow.</summary>
    public void SetTweenColor() => ArrowColor.Glow(imgArrow);

    /// <summary>Shows a cross over the face.</summary>
    public void ShowmCross() => mCross.Active = true;
}
