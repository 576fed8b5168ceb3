/*
 * Serves both tasks from one set of nodes: the host's active task decides which half is shown and
 * which container is initialized. That container calls Complete when its gauge reaches the goal.
 */
namespace QZ_MiniTasks.Sprinkler;

/// <summary>Two mini-games: filling the watering can, and watering the plant with it.</summary>
public sealed class SP_GameManager : QZMiniTaskBaseDetails
{
    [Field] SP_LiquidContainer LiquidContainer = null!, mWaterPlantsLiquidContainer = null!;
    [Field] Node Sprinkler = null!, WaterThePot = null!;
    [Field] Image BG = null!;
    [Field] Sprite FillTheCanBG = null!, WaterThePotBG = null!;

    protected override void OnEnabled()
    {
        var isCan = Host.mCurrentActiveMiniTask == QZMiniTasks.eFillTheWaterCan;
        Sprinkler.Active = isCan;
        WaterThePot.Active = !isCan;
        BG.Sprite = isCan ? FillTheCanBG : WaterThePotBG;
        var container = isCan ? LiquidContainer : mWaterPlantsLiquidContainer;
        container.Initialize();
    }

    /// <summary>
    /// With the container's times, this gives 0.5 seconds for the can and 2.5 for the plant.
    /// </summary>
    public void Complete(float animationTime) => Host.EndMiniTask(delay: animationTime + 0.5f);
}
