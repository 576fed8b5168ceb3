namespace Client;

/// <summary>A row of diamonds that shows a hero's rarity. The rarer the hero, the more of them are lit.</summary>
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
