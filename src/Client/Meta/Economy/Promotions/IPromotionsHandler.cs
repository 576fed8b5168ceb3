namespace Client;

/// <summary>Looks for a promotion to show.</summary>
public interface IPromotionsHandler
{
    void Init(IPromotionManager promotionManager);

    /// <summary>Calls the callback once, with the data of a screen and its id under "id", or with null.</summary>
    void HandleRequest(Action<PopUp.Data?> callback);
}
