namespace Client;

/// <summary>Several cards that all show the same hero.</summary>
public sealed class HeroCardManager : Component
{
    [Field] List<HeroCardScript> heroCardList = [];

    public void SetInfo(HeroData? data) => heroCardList.ForEach(card => card.SetInfo(data));
}
