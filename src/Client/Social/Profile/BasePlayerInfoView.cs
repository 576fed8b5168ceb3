namespace Client;

/// <summary>The photograph of a friend in common, or of the first of several.</summary>
public sealed class BasePlayerInfoView : Component
{
    [Field] Image mFace = null!;
    [Field] Label mName = null!;

    /// <param name="summary">In place of the name, when he stands for others too.</param>
    public void Initialize(VLMutualFriendContext person, string? summary)
    {
        mName.Text = summary ?? Label.Escape(person.DisplayName);
        var game = VLFriendManager.Instance.GetOstraFriendWithId(person.PlayerId)?.gameDetails;
        var hero = game == null ? null : GameManager.GetInstance().HeroManager?.BuildPlayerHero(game);
        IconManager.Instance.SetHeroIcon(mFace, hero?.Configuration.HeroName ?? "", true);
    }
}
