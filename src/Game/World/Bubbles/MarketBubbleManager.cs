namespace Quillfen.Tallyvale;

/// <summary>Makes the bubbles of the whole scene. Whoever asks for one gives it its parent and place before its first frame.</summary>
public sealed partial class MarketBubbleManager : Component
{
    /// <summary>The pictures that a bubble can show besides the icons of resources.</summary>
    public enum IconEnum
    {
        Apple, Tree, Fish, Fisherman, Coin, Diams, Stone, Gold, Bee, Alea, Food, FoodA, FoodB, FoodC,
        Diamond1, Diamond2, Diamond3, Diamond4, Diamond5, Diamond6, Excavator, Candy,
    }

    public static MarketBubbleManager? Inst;

    public required Template m_GOBubbleInt, m_GOBubbleIcon, m_GOBubbleIntIcon, m_GOBubbleIntIconIcon, m_GOBubbleIntIconIntIcon;
    public required Template m_GOBubbleMap, m_GOIconIcon, m_GOBubbleMapDiamond;
    public required SceneObject m_InstanceDir;

    /// <summary>Those of the place that the child sees.</summary>
    internal readonly List<MarketBubble> shown = [];

    protected override void OnCreated() => Inst = this;

    protected override void OnDestroyed()
    {
        if (Inst == this)
            Inst = null;
    }

    public static Template GetIcon(IconEnum _Icon)
    {
        var picture = $"IconBk/{_Icon}";
        return new(picture, _ => new($"{_Icon}") { new Sprite(picture) });
    }

    public static SceneObject InstantiateIcon(IconEnum _Icon) => GetIcon(_Icon).Copy();

    public MarketBubble CreateBubbleInt(int _Num, Colour _Col, Action? _Action)
    {
        var bubble = Create(m_GOBubbleInt, _Action);
        bubble.SetInt1(_Num);
        bubble.SetColor1(_Col);
        return bubble;
    }

    public MarketBubble CreateBubbleIcon(IconEnum _Icon, Action? _Action)
    {
        var bubble = Create(m_GOBubbleIcon, _Action);
        bubble.SetIcon1(_Icon);
        return bubble;
    }

    public MarketBubble CreateBubbleIcon(Model _Model, Action? _Action) => CreateBubbleIcon(_Model, 0, _Action);

    public MarketBubble CreateBubbleIcon(Model _Model, int _Column, Action? _Action)
    {
        var bubble = Create(m_GOBubbleIcon, _Action);
        bubble.SetModel1(_Model, _Column);
        return bubble;
    }

    public MarketBubble CreateBubbleIntIcon(int _Num, Model _Model, Action? _Action, SceneObject? parent = null) =>
        CreatePriced(m_GOBubbleIntIcon, _Num, _Model, _Action, parent);

    public MarketBubble CreateBubbleIntIconIcon(int cost, Model costModel, Model gainModel, Action? action)
    {
        var bubble = CreatePriced(m_GOBubbleIntIconIcon, cost, costModel, action);
        bubble.SetModel2(gainModel);
        return bubble;
    }

    public MarketBubble CreateBubbleIntIconIcon(int cost, Model costModel, IconEnum gain, Action? action)
    {
        var bubble = CreatePriced(m_GOBubbleIntIconIcon, cost, costModel, action);
        bubble.SetIcon2(gain);
        return bubble;
    }

    public MarketBubble CreateBubbleIntIconIntIcon(int cost, Model costModel, int gain, Model gainModel, Action? action)
    {
        var bubble = CreatePriced(m_GOBubbleIntIconIntIcon, cost, costModel, action);
        bubble.SetInt2(gain);
        bubble.SetModel2(gainModel);
        return bubble;
    }

    public MapBubble CreateBubbleMap(IconEnum icon, Action? action)
    {
        var bubble = (MapBubble)Create(m_GOBubbleMap, action);
        bubble.SetInt1(0);
        bubble.SetIcon1(icon);
        return bubble;
    }

    public MarketBubble CreateBubbleMapShop(IconEnum icon1, IconEnum icon2, Action? action) => CreatePair(m_GOIconIcon, icon1, icon2, action);

    public MarketBubble CreateBubbleMapDiamond(int num, IconEnum icon1, IconEnum icon2, Action? action)
    {
        var bubble = CreatePair(m_GOBubbleMapDiamond, icon1, icon2, action);
        bubble.SetInt1(num);
        return bubble;
    }

    MarketBubble CreatePriced(Template template, int cost, Model costModel, Action? action, SceneObject? parent = null)
    {
        var bubble = Create(template, action, parent);
        bubble.SetInt1(cost);
        bubble.SetModel1(costModel);
        return bubble;
    }

    MarketBubble CreatePair(Template template, IconEnum first, IconEnum second, Action? action)
    {
        var bubble = Create(template, action);
        bubble.SetIcon1(first);
        bubble.SetIcon2(second);
        return bubble;
    }

    MarketBubble Create(Template template, Action? action, SceneObject? parent = null)
    {
        var bubble = template.Copy(parent ?? m_InstanceDir).Get<MarketBubble>()!;
        bubble.SetAction(action);
        return bubble;
    }
}
