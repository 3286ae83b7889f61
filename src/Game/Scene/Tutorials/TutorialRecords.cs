namespace Quillfen.Tallyvale;

/// <summary>Which hints the child has understood, and how far it knows the map.</summary>
public sealed class PersistantData_TutoMgr : PersistantData_Base
{
    Dictionary<Type, PersistantData_TutoBase> m_LItemData = [];

    public bool m_HasClickGoToMap, m_HasWonOneCoin;
    public int m_MapVisitCounter;

    public PersistantData_TutoMgr() => m_DataVersion = 1;

    public PersistantData_TutoBase? GetItemData(Type step) => m_LItemData.GetValueOrDefault(step);

    public void SetItemData(Type step, TutoBase hint)
    {
        var data = new PersistantData_TutoBase();
        data.ExportObjToData(hint);
        m_LItemData[step] = data;
    }

    public override void ExportObjToData(object source)
    {
        foreach (var hint in ((TutoManager)source).NamedSteps)
            SetItemData(hint.GetType(), hint);
        if (TutoGlobal.Inst is { } onboarding)
            (m_HasClickGoToMap, m_HasWonOneCoin, m_MapVisitCounter) =
                (onboarding.m_HasClickGoToMap, onboarding.m_HasWonOneCoin, onboarding.m_MapVisitCounter);
    }
}

public sealed class PersistantData_TutoBase : TutoBase.Logic
{
    public PersistantData_TutoBase() => m_DataVersion = 1;

    public override void ExportObjToData(object source) => m_IsUnderstood = ((TutoBase)source).GetUnderstood();
}

public static class TutoMgr_Extension
{
    public static void ImportDataToObj(TutoManager? manager, PersistantData_TutoMgr data)
    {
        if (manager == null)
            return;
        foreach (var hint in manager.NamedSteps)
            if (data.GetItemData(hint.GetType()) is { } step)
                TutoBase_Extension.ImportDataToObj(hint, step);
        if (TutoGlobal.Inst is { } onboarding)
            (onboarding.m_HasClickGoToMap, onboarding.m_HasWonOneCoin, onboarding.m_MapVisitCounter) =
                (data.m_HasClickGoToMap, data.m_HasWonOneCoin, data.m_MapVisitCounter);
    }
}

public static class TutoBase_Extension
{
    public static void ImportDataToObj(TutoBase hint, PersistantData_TutoBase data) => hint.SetUnderstood(data.m_IsUnderstood);
}
