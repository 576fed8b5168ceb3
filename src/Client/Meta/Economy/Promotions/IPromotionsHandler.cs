namespace Client;

/// <summary>Looks for something to put before the player.</summary>
public interface IPromotionsHandler
{
    void Init(IPromotionManager promotionManager);

    /// <summary>Answers once: with a screen under "id" and all that it needs, or with null.</summary>
    void HandleRequest(Action<PopUp.Data?> callback);
}
