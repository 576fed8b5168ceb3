namespace Client;

/// <summary>Base class for the links of a chain: a handler that has nothing to show asks the next one.</summary>
public abstract class PromotionHandler : IPromotionsHandler
{
    PromotionHandler? successor;

    protected IPromotionManager promotionManager { get; private set; } = null!;

    public void Init(IPromotionManager promotionManager)
    {
        this.promotionManager = promotionManager;
        successor?.Init(promotionManager);
    }

    /// <summary>Sets the handler that is asked if this one has nothing to show, in place of an earlier one. Returns this handler.</summary>
    public PromotionHandler SetNext(PromotionHandler successor)
    {
        this.successor = successor;
        return this;
    }

    public virtual void HandleRequest(Action<PopUp.Data?> callback)
    {
        if (successor is null) callback(null);
        else successor.HandleRequest(callback);
    }
}
