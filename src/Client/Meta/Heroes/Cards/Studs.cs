namespace Client;

/// <summary>A row of diamonds, of which a rarer hero has more lit.</summary>
public sealed class Studs : Component
{
    [Field] List<Image> mStuds = [];

    public void Show(ItemRarity rarity)
    {
        for (int i = 0; i < mStuds.Count; i++)
        {
            bool isLit = i < (int)rarity;
            mStuds[i].Sprite = Content.Get<Sprite>(isLit ? "stud_on" : "stud_off");
            mStuds[i].Color = isLit ? HeroLook.TextColor(rarity) : Color.White;
        }
    }
}
