namespace Client;

/// <summary>Picture and name of a mutual friend. The last picture of a row may stand for several friends.</summary>
public sealed class BasePlayerInfoView : Component
{
    [Field] Image mFace = null!;
    [Field] Label mName = null!;

    /// <param name="summary">Text in place of the name, if the picture stands for several friends; otherwise null.</param>
    public void Initialize(VLMutualFriendContext person, string? summary)
    {
        mName.Text = summary ?? Label.Escape(person.DisplayName);
        var game = VLFriendManager.Instance.GetOstraFriendWithId(person.PlayerId)?.gameDetails;
        var hero = game == null ? null : GameManager.GetInstance().HeroManager?.BuildPlayerHero(game);
        IconManager.Instance.SetHeroIcon(mFace, hero?.Configuration.HeroName ?? "", isProfile: true);
    }
}
