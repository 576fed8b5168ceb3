using Protocol.Rooms;

namespace Client;

/// <summary>The arrow to one friend, with his face on it.</summary>
public sealed class SquardArrowScript : Component
{
    [Field] Node mCross = null!;
    [Field] Image PlayerImage = null!;
    [Field] Node mPointer = null!;
    [Field] Image mArrow = null!;
    [Field] Label txtPlayerIndexText = null!;

    public void SetImage(Actor actor, int place)
    {
        mCross.Active = false;
        PlayerImage.Sprite = HeroFaces.Of(actor);
        txtPlayerIndexText.Text = $"{place}";
        mArrow.Color = SquadBattleRoyalInfo.ColorOf(GameManager.GetInstance().GameData.State.GetSquadByActor(actor));
    }

    public void ShowmCross() => mCross.Active = true;
    public void Point(float angle) => mPointer.Angle = angle;
}
