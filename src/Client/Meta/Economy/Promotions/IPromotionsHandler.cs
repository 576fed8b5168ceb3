namespace Client;

/// <summary>Looks for a promotion to show.</summary>
public interface IPromotionsHandler
{
    void Init(IPromotionManager promotionManager);

    /// <summary>Calls the callback once, with null or with the data of a screen, which contains the screen's id under "id".</summary>
    void HandleRequest(Action<PopUp.Data?> callback);
}
