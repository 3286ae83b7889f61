using Quillfen.Tallyvale.Utilities;

namespace Quillfen.Tallyvale;

public enum HouseNuboState { Idle, Happy, Loop, Static }

// The things in a house, and the Nubos who go from one to the next.
public sealed partial class House
{
    /// <summary>Seconds that the Nubos stay at one thing, and how far chance moves that.</summary>
    const float loopDuration = 20, loopVariance = 5;

    const string nuboClickedSound = Sounds.NuboComes;

    public List<HouseElement> elements = [];

    /// <summary>The things that are there: all but the gifts that are still to come.</summary>
    public readonly List<HouseElement> openElements = [];

    /// <summary>Wishes, which are carried out in the next frame and are then None again. No thing has a mole to call.</summary>
    public HouseElementName SetOpenElement, SetCloseElement, SetNuboElement, SetMoleElement;

    public HouseElement? currentNuboElement;

    /// <summary>While false, things and Nubos stay as they are.</summary>
    public bool validated = true;

    readonly Dictionary<HouseElementName, HouseElement> byName = [];
    HouseElement? currentNuboElementOld;
    HouseNuboState? nuboStateOld;
    int openElementsOldCount = -1;
    float duration;

    public HouseNuboState NuboState { get; set; }

    /// <summary>Where the Nubos wait, and where they cheer. Both are always there.</summary>
    public required HouseElement IdleElement { get; init; }
    public required HouseElement HappyElement { get; init; }

    public HouseElement? GetElement(HouseElementName elementName) => byName.GetValueOrDefault(elementName);

    public string GetElementName(HouseElement element) => $"{HouseName}_{element.Owner.Name}";

    public HouseElementName GetElementNameEnum(HouseElement element) =>
        Enum.TryParse(GetElementName(element), out HouseElementName name) ? name : HouseElementName.None;

    public bool IsContainedElement(HouseElement element) => elements.Contains(element);
    public bool IsContainedElement(HouseElementName elementName) => IsContainedElement(elementName.ToString());
    public bool IsContainedElement(string text) => text.Contains($"{HouseName}_", StringComparison.Ordinal);

    public bool ValidateElement(HouseElement element) => ValidateElement(GetElementNameEnum(element));
    public bool ValidateElement(HouseElementName elementName) => IsContainedElement(elementName);

    /// <summary>Whether all have a name that the game knows; each other one is logged. Without a list, the house's own.</summary>
    public bool ValidateElements(List<HouseElement>? list = null)
    {
        var strangers = (list ?? elements).FindAll(element => !ValidateElement(element));
        foreach (var stranger in strangers)
            Log.Error($"The house element '{stranger.Owner.Name}' in house '{HouseName}' has an invalid name");
        return strangers.Count == 0;
    }

    public void CleanElements(List<HouseElement>? list = null) => (list ?? elements).RemoveAll(element => !ValidateElement(element));

    public void OpenElement(HouseElement element) => OpenElement(GetElementNameEnum(element));
    public void CloseElement(HouseElement element) => CloseElement(GetElementNameEnum(element));
    public void OpenAllElements() => elements.ForEach(OpenElement);

    public void OpenElement(HouseElementName elementName)
    {
        if (GetElement(elementName) is { } element && !openElements.Contains(element))
            openElements.Add(element);
    }

    public void CloseElement(HouseElementName elementName)
    {
        if (GetElement(elementName) is { } element)
            openElements.Remove(element);
    }

    public void StartTimer() => (elapsed, duration) = (0, loopDuration + Chance.Between(-loopVariance, loopVariance));

    /// <summary>Another thing that the Nubos can use, if there is one. The happy place is kept for feasts.</summary>
    public void ChooseRandomNubo()
    {
        var candidates = openElements.FindAll(element => element.HasNubo() && element != HappyElement);
        if (candidates.Count > 1 && currentNuboElement != null)
            candidates.Remove(currentNuboElement);
        candidates.Shuffle();
        currentNuboElement = candidates.FirstOrDefault();
    }

    void FindElements()
    {
        elements = house.GetAllBelow<HouseElement>(includeInactive: true);
        if (!ValidateElements())
            CleanElements();
        foreach (var element in elements)
        {
            byName.Add(GetElementNameEnum(element), element);
            if (element.State > HouseElementState.Closed || element == IdleElement || element == HappyElement)
                OpenElement(element);
            if (element.HasNubo())
                element.Get<Touchable>()?.OnTouchUpEvent += OnElementTapped;
        }
    }

    void OnElementTapped(Touchable thing)
    {
        if (!thing.IsTap || HouseState != HouseState.Open || thing.Get<HouseElement>() is not { State: HouseElementState.Open } element)
            return;
        currentNuboElement = element;
        Play(nuboClickedSound);
    }

    void UpdateElements()
    {
        OpenElement(SetOpenElement);
        CloseElement(SetCloseElement);
        currentNuboElement = GetElement(SetNuboElement) ?? currentNuboElement;
        SetOpenElement = SetCloseElement = SetNuboElement = SetMoleElement = HouseElementName.None;

        if (NuboState != nuboStateOld || NuboState == HouseNuboState.Loop && (elapsed += Clock.Delta) >= duration)
            MoveNubos();
        if (openElements.Count != openElementsOldCount || currentNuboElement != currentNuboElementOld)
            ArrangeElements();
    }

    void MoveNubos()
    {
        nuboStateOld = NuboState;
        StartTimer();
        if (NuboState == HouseNuboState.Loop)
            ChooseRandomNubo();
        else if (NuboState != HouseNuboState.Static)
            currentNuboElement = NuboState == HouseNuboState.Happy ? HappyElement : IdleElement;
    }

    void ArrangeElements()
    {
        if (currentNuboElement != null)
            OpenElement(currentNuboElement);
        foreach (var element in elements)
            element.State = element == currentNuboElement ? HouseElementState.OpenNubo
                : openElements.Contains(element) ? HouseElementState.Open
                : HouseElementState.Closed;
        (openElementsOldCount, currentNuboElementOld) = (openElements.Count, currentNuboElement);
        if (NuboState == HouseNuboState.Loop)
            StartTimer();
    }
}
