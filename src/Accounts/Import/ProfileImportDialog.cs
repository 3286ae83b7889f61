namespace Quillfen.AccountServices;

/// <summary>The look of the import: a card index of the classes.</summary>
public static class ProfileImportDialog
{
    /// <summary>The view's object is a root of the scene, hidden at first.</summary>
    public static ProfileImportView Build(BackendSettings backend, ProfileImportSettings settings)
    {
        var (tabs, students) = (Row().Named("Tabs").Gather(0).Gap(0.08f), Students());
        var classes = new ProfileMultiList(new() { listSettings = students.Setting }, students, tabs);
        var view = new ProfileImportView(backend, settings, new(ButtonRow, TickedRow), classes);
        Sheet.Around(view, Dialog(new LocalizedText(ProfileImportController.TitleKey), 11.4f,
            Index(tabs, Stack(students.Owner, Stack(Busy()).Named("Waiting").Fading(view.waiting))).With(classes).Grow(),
            Row(
                Link(view.link, view.linkDisplay, 0.28f),
                Spring(),
                Button(view.importMultiple, view.importCaption, ButtonColour.Green).Named("Import").AtLeast(3.8f)
            ).Pad(new(0.1f, 0, 0.3f, 0))
        ).High(9.3f).Pad(new(0.45f, 1.17f, 0.45f, 0.42f))).Named("Class Import");
        return view;
    }

    /// <summary>Tabs that scroll, for a teacher of many classes. Their rims need some air inside the mask.</summary>
    static SceneObject Index(SceneObject tabs, SceneObject page)
    {
        const float Air = 0.08f;
        var index = Tabbed(Row(Scroll(new(Axis.Horizontal), tabs.Pad(new(Air, Air, Air, 0))).Grow()).High(0.82f + Air), page);
        index.Child("Page").Margin(new(0, 0.72f + Air, 0, 0));
        return index;
    }

    static ProfileListView Students()
    {
        var (area, rows, list, message) = (new ScrollArea(Axis.Vertical), Grid(2).Gap(0.2f, 0.16f), new ControlGroup(), new ControlGroup { Alpha = 0, BlocksPointer = false });
        var students = new ProfileListView(new() { template = TickedRow, emptyMessageEnabled = false }, rows, message, list);
        Stack(
            Row(Scroll(area, rows.Pad(0.05f)).Grow(), Scrollbar(area)).Gap(0.08f).With(list),
            Column(Picture("family/profiles/profiles-empty"), Paragraph(new LocalizedText("Quillfen.Profiles.Import.EmptyMessage"), 0.34f, QuietInk))
                .Named("Empty").With(message).Gather(0.5f).Pad(0.3f)
        ).Named("Students").With(students);
        return students;
    }

    static ProfileListItemView TickedRow()
    {
        var (group, tick, name) = (new ControlGroup(), new Toggle(), new Label { Wraps = true });
        var item = new ProfileListItemView(group) { selection = tick, profileName = name };
        TickRow(tick, Text(name).Grow()).With(group, item).High(1.1f);
        return item;
    }

    static ProfileListItemView ButtonRow()
    {
        var (group, name) = (new ControlGroup(), new Label { Wraps = true });
        var actions = Row(ProfileListItemActionView.Build(ProfileImportView.ImportAction, "bring", ButtonColour.Green).Spoken(ProfileImportController.TitleKey));
        var item = new ProfileListItemView(group) { profileName = name, actionContainer = actions };
        ListRow(Text(name).Grow(), actions).With(group, item).High(1.1f);
        return item;
    }
}
